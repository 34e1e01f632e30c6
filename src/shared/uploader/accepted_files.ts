/** What the picker takes, by the kind of file that is asked for; anything else takes every file. */
export const acceptedTypes: Record<string, string | undefined> = {
  images: 'image/jpg,image/jpeg,image/png',
  video: 'video/mp4,video/mkv',
  pdf: 'application/pdf',
  scorm: 'zip',
  scorm_cloud: 'zip',
  html: 'zip',
  flash: 'application/x-shockwave-flash',
  audio: 'audio/mpeg,audio/ogg,audio/wav',
  xlsx: 'application/vnd.ms-excel,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
}

const imageSizes: Record<string, [width: number, height: number] | undefined> = {
  '1/1': [1280, 1280],
  '1200/457': [1200, 457],
  '790/520': [790, 520],
  '100/97': [500, 485],
  '128/25': [1280, 250],
  '5/3': [500, 300],
  '600/334': [600, 334],
  '395/100': [395, 100],
  '600/338': [600, 338],
  '830/580': [830, 580],
  '600/400': [600, 400],
  '650/650': [650, 650],
}

/** The size that suits a place with this aspect ratio. It is only told, never enforced. */
export const imageSize = (ratio: string) => imageSizes[ratio] ?? [1280, 720]
