import { audioFiles, sampleFileUrls as files, slideImages, videos } from '../assets'
import type { NewActivity } from './activities'

/** The images of a document's pages. The real API server creates such images from the uploaded file. */
export const pdfPageImages = slideImages.map((file, seq) => ({ seq, file }))

const lessons: NewActivity[] = [
  {
    type_slug: 'pdf',
    type_title: 'The tools on your bench',
    resource: pdfPageImages as unknown as string,
    current_slide: 0,
    total_slides: slideImages.length,
  },
  { type_slug: 'audio', type_title: 'What a clean cut sounds like', resource: audioFiles.lesson, current_time: 0 },
  { type_slug: 'html', type_title: 'Anatomy of a splice', resource: '/academy/lesson/' },
  { type_slug: 'ppt', type_title: 'Colour codes', resource: files.pptx },
  {
    type_slug: 'linkedin_slidshare',
    type_title: 'Slides of the field day',
    resource: '<iframe src="/academy/slides/" width="595" height="485"></iframe><div><b>More slides</b></div>',
  },
  { type_slug: 'flash', type_title: 'Light in the fibre', resource: '/academy/animation/' },
  { type_slug: 'scorm', type_title: 'Splice it yourself', scorm_url: '/academy/package/' },
  { type_slug: 'scorm_cloud', type_title: 'Measuring the loss', resource_scorm_cloud: '/academy/package/' },
  {
    type_slug: 'youtube',
    type_title: 'A day with the night crew',
    resource: 'https://www.youtube.com/watch?v=aqz-KE-bpKQ',
    current_time: 0,
  },
  { type_slug: 'vimeo', type_title: 'Five mistakes', resource: 'https://vimeo.com/1084537', current_time: 0 },
  { type_slug: 'video', type_title: 'The whole job once more', resource: videos.customer_service, current_time: 0 },
]

/** One lesson of each type. Users have to complete the lessons in order. */
export const lessonsOfEveryType: NewActivity[] = lessons.map((lesson, index) => ({ ...lesson, waitsFor: index }))
