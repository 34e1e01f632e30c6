import { readCourseCertificate } from '@/api/courses'
import { readEventCertificate } from '@/api/event_contents'
import type { FinishedContent } from '@/api/progress'
import type { Id, ImageVariant } from '@/api/records'

/** A course or event that the user has finished, and for which the user has a certificate. */
export interface CertificateEntry {
  kind: 'courses' | 'live_classes' | 'presentials' | 'webinars'
  /** The id of the course or event. */
  id: Id
  title: string
  /** The images of the course or event. The server only generates the certificate's image when the user opens it. */
  images: ImageVariant[] | null | undefined
  date: string
}

/** Certificates without a date come last. With `NaN`, the other certificates would be in the wrong order, too. */
const getTime = ({ date }: CertificateEntry) => Date.parse(date) || 0

/** Returns the user's certificates of all kinds in one list, newest first. */
export function toCertificateList(finishedContent: FinishedContent): CertificateEntry[] {
  const courses = (finishedContent.group_trainings ?? []).map((course) => ({
    kind: 'courses' as const,
    id: course.group_training_id,
    title: course.group_training_title,
    images: course.group_training_images,
    date: course.result_date,
  }))
  const liveClasses = (finishedContent.live_classes ?? []).map((liveClass) => ({
    kind: 'live_classes' as const,
    id: liveClass.live_class_id,
    title: liveClass.live_class_title,
    images: liveClass.live_class_images,
    date: liveClass.result_date,
  }))
  const faceToFaceClasses = (finishedContent.presential_events ?? []).map((faceToFaceClass) => ({
    kind: 'presentials' as const,
    id: faceToFaceClass.presential_event_id,
    title: faceToFaceClass.presential_event_title,
    images: faceToFaceClass.presential_event_images,
    date: faceToFaceClass.result_date,
  }))
  const webinars = (finishedContent.webcasts ?? []).map((webinar) => ({
    kind: 'webinars' as const,
    id: webinar.webcast_id,
    title: webinar.webcast_title,
    images: webinar.webcast_images,
    date: webinar.result_date,
  }))
  const oldestFirst = [...courses, ...liveClasses, ...faceToFaceClasses, ...webinars].sort(
    (a, b) => getTime(a) - getTime(b),
  )
  // This also reverses entries with the same date.
  return oldestFirst.reverse()
}

/** Asks the server to generate the image of the certificate. */
export const readCertificate = ({ kind, id }: CertificateEntry) =>
  kind === 'courses' ? readCourseCertificate(id) : readEventCertificate(kind, { id })
