/**
 * The demo server's images that contain text: the frames of the videos, the slides of a
 * presentation, and the certificate.
 */
import { type ColourScheme, colourSchemes, drawIcon } from './course_images'
import { createSvg, drawCircle, drawEach, drawLine, drawRectangle, drawShape, easeInOut, placeAt } from './svg_helpers'

interface TextOptions {
  x: number
  y: number
  size: number
  colour: string
  weight?: number
  isCentred?: boolean
}

const drawText = (text: string, { x, y, size, colour, weight = 500, isCentred = false }: TextOptions) =>
  `<text x="${x}" y="${y}" font-family="Manrope, sans-serif" font-size="${size}" font-weight="${weight}" fill="${colour}" text-anchor="${isCentred ? 'middle' : 'start'}">${text}</text>`

export interface DemoVideo {
  colours: ColourScheme
  chapters: { title: string; icon: string }[]
}

export const demoVideos: Record<string, DemoVideo> = {
  food_hygiene: {
    colours: colourSchemes.green,
    chapters: [
      { title: 'Wash your hands', icon: 'hand-soap' },
      { title: 'Keep it cold', icon: 'thermometer-cold' },
      { title: 'Cook it through', icon: 'cooking-pot' },
      { title: 'Leave no crumbs', icon: 'broom' },
    ],
  },
  customer_service: {
    colours: colourSchemes.navy,
    chapters: [
      { title: 'Listen first', icon: 'ear' },
      { title: 'Ask one question', icon: 'question' },
      { title: 'Promise what you can', icon: 'handshake' },
      { title: 'Call back', icon: 'phone-call' },
    ],
  },
}

const formatTime = (seconds: number) => `0:${String(Math.floor(seconds)).padStart(2, '0')}`

/** Returns one frame of a video. The frame shows the current time, a progress bar and the chapter. */
export const createVideoFrame = ({ colours, chapters }: DemoVideo, videoSeconds: number, currentSeconds: number) => {
  const { background, dark, medium, light, accent } = colours
  const chapterSeconds = videoSeconds / chapters.length
  const chapterIndex = Math.min(chapters.length - 1, Math.floor(currentSeconds / chapterSeconds))
  const { title, icon } = chapters[chapterIndex]!

  const secondsInChapter = currentSeconds - chapterIndex * chapterSeconds
  // The first chapter doesn't fade in, because the first frame is also the preview image of the video.
  const fadeIn = chapterIndex === 0 ? 1 : easeInOut(secondsInChapter, 0, 0.7)
  const fadeOut = 1 - easeInOut(secondsInChapter, chapterSeconds - 0.4, chapterSeconds)
  const opacity = fadeIn * fadeOut
  const chapter =
    placeAt(480, 214 + (1 - opacity) * 24, drawIcon(icon, light, 150)) +
    drawText(String(chapterIndex + 1), { x: 40, y: 168, size: 76, colour: accent, weight: 800 }) +
    drawText(title, { x: 40, y: 216, size: 26, colour: light, weight: 700 })

  const videoProgress = currentSeconds / videoSeconds
  return createSvg(
    640,
    360,
    drawRectangle(0, 0, 640, 360, background) +
      drawShape('M330 360V200A150 150 0 0 1 630 200V360Z', medium) +
      drawCircle(600 - videoProgress * 240, 70 - Math.sin(videoProgress * Math.PI) * 22, 22, accent) +
      drawShape('M370 360V204A110 110 0 0 1 590 204V360Z', dark) +
      `<g opacity="${opacity.toFixed(2)}">${chapter}</g>` +
      drawText(formatTime(currentSeconds), { x: 40, y: 70, size: 32, colour: light, weight: 600 }) +
      drawEach(chapters, (_, index) => {
        const chapterProgress = Math.min(1, Math.max(0, currentSeconds / chapterSeconds - index))
        const [x, width] = [40 + index * 66, 58]
        const progressBar =
          chapterProgress > 0 ? drawRectangle(x, 296, Math.max(6, width * chapterProgress), 6, accent, 3) : ''
        return drawRectangle(x, 296, width, 6, medium, 3) + progressBar
      }),
  )
}

const slides: { title: string; icon: string; lines: string[] }[] = [
  {
    title: 'Food hygiene',
    icon: 'cooking-pot',
    lines: ['Eight pages on what everyone', 'in the kitchen does every day.'],
  },
  {
    title: 'Clean hands',
    icon: 'hand-soap',
    lines: ['Before you start and after each break', 'Twenty seconds, with soap', 'Dry them with paper'],
  },
  {
    title: 'Cold stays cold',
    icon: 'thermometer-cold',
    lines: ['Fridge: 5 degrees or less', 'Freezer: 18 below zero', 'Write the values down twice a day'],
  },
  {
    title: 'Hot stays hot',
    icon: 'fire',
    lines: ['Heat the core to 75 degrees', 'Keep it above 60 until it is served', 'Warm up once only'],
  },
  {
    title: 'Raw and cooked apart',
    icon: 'arrows-split',
    lines: ['Two boards, two knives', 'Raw food on the lowest shelf', 'Change gloves in between'],
  },
  {
    title: 'First in, first out',
    icon: 'package',
    lines: ['New goods go to the back', 'Label with the day of opening', 'When in doubt, throw it out'],
  },
  {
    title: 'Clean as you go',
    icon: 'broom',
    lines: ['Wipe, wash, rinse, dry', 'Cloths: a fresh one each shift', 'Floors last'],
  },
  {
    title: 'Ready for the test',
    icon: 'seal-check',
    lines: ['Eight questions, six to pass', 'You may look at these pages again'],
  },
]

export const slideImages = slides.map(({ title, icon, lines }, index) => {
  const isFirst = index === 0
  const isFirstOrLast = isFirst || index === slides.length - 1
  const { background, dark, medium, light, accent } = isFirstOrLast ? colourSchemes.green : colourSchemes.lightGreen
  const textColour = isFirstOrLast ? light : dark
  return createSvg(
    960,
    540,
    drawRectangle(0, 0, 960, 540, background) +
      drawShape('M600 540V300A165 165 0 0 1 930 300V540Z', medium) +
      drawShape('M645 540V305A120 120 0 0 1 885 305V540Z', dark) +
      drawCircle(898, 92, 26, accent) +
      placeAt(765, 330, drawIcon(icon, light, 170)) +
      drawText(title, { x: 64, y: 150, size: 42, colour: textColour, weight: 800 }) +
      drawRectangle(64, 178, 64, 6, accent, 3) +
      drawEach(lines, (line, row) => {
        const bulletPoint = isFirst ? '' : drawCircle(72, 241 + row * 52, 5, accent)
        return bulletPoint + drawText(line, { x: isFirst ? 64 : 96, y: 250 + row * 52, size: 25, colour: textColour })
      }) +
      drawText(`${index + 1} / ${slides.length}`, { x: 64, y: 488, size: 18, colour: textColour, weight: 600 }),
  )
})

export const createCertificateImage = () => {
  const { background, dark, medium, accent } = colourSchemes.green
  const corner =
    drawShape('M0 0H190A190 190 0 0 1 0 190Z', background) +
    drawShape('M0 0H112A112 112 0 0 1 0 112Z', accent) +
    drawShape('M190 0H270A80 80 0 0 1 190 80Z', medium)
  const drawCentredText = (text: string, x: number, y: number, size: number, colour = dark, weight = 500) =>
    drawText(text, { x, y, size, colour, weight, isCentred: true })
  return createSvg(
    1123,
    794,
    drawRectangle(0, 0, 1123, 794, '#fffdf8') +
      corner +
      placeAt(1123, 794, corner, { rotation: 180 }) +
      `<rect x="34" y="34" width="1055" height="726" rx="10" fill="none" stroke="${medium}" stroke-width="2"/>` +
      drawCentredText('Certificate', 561, 232, 58, dark, 800) +
      drawCentredText('of completion', 561, 284, 24, medium, 600) +
      drawLine('M481 318H641', accent, 5) +
      drawCentredText('The holder of this certificate has finished every activity', 561, 388, 25) +
      drawCentredText('of the course and passed its final test.', 561, 426, 25) +
      placeAt(561, 540, drawIcon('seal-check', accent, 130)) +
      drawLine('M170 650H400M723 650H953', medium, 2) +
      drawCentredText('Head of the academy', 285, 682, 18) +
      drawCentredText('Date', 838, 682, 18),
  )
}
