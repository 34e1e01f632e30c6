import type { CertificateReply } from '@/api/courses'
import type { FinishedContentByKind } from '@/api/progress'
import type { Id, ImageVariant } from '@/api/records'
import { contentKindsWithProgress } from './content_kinds_with_progress'

/** A course or event that the user has finished. Its certificate is loaded when the user opens it. */
export interface CertificateEntry {
  /** Consists of the type and the id, because a course and an event may have the same id. */
  key: string
  title: string
  images: ImageVariant[]
  date: string
  readCertificate: () => Promise<CertificateReply>
  /** The placeholder image for a course or event without an image. */
  placeholder: 'courses' | 'webinars'
}

/** If certificates have the same date, the last type of this list comes first. */
const certificateTypes = ['group_trainings', 'live_classes', 'presential_events', 'webcasts']

/** Returns the user's certificates of all types in one list, newest first. */
export function toCertificateList(finishedContent: FinishedContentByKind): CertificateEntry[] {
  return certificateTypes
    .flatMap((type) => {
      const { kind, certificates } = contentKindsWithProgress.find(
        (contentKind) => contentKind.certificates?.type === type,
      )!
      const { fieldPrefix, readCertificate } = certificates!
      return (finishedContent[type] ?? []).map((result): CertificateEntry => {
        const id = result[`${fieldPrefix}_id`] as Id
        return {
          key: `${type}-${id}`,
          title: String(result[`${fieldPrefix}_title`] ?? ''),
          images: (result[`${fieldPrefix}_images`] ?? []) as ImageVariant[],
          date: result.result_date,
          readCertificate: () => readCertificate(id),
          placeholder: kind === 'courses' ? 'courses' : 'webinars',
        }
      })
    })
    .sort((a, b) => Date.parse(a.date) - Date.parse(b.date))
    .reverse()
}
