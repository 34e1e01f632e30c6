import { type CertificateReply, readCourseCertificate } from '@/api/courses'
import { readEventCertificate } from '@/api/event_contents'
import type { LearningStatistics } from '@/api/progress'
import type { Id } from '@/api/records'
import { contentKinds, type contentKindsInCourseMenu } from '@/content/content_kinds'
import { getSelectedCompany } from '@/session/selected_company'

/** A content kind for which the server records the user's progress. */
export interface ContentKindWithProgress {
  kind: (typeof contentKindsInCourseMenu)[number]
  /** The name of the field in `LearningStatistics` with the user's progress in per cent. */
  progressField: string
  /** The name of the field with the number of items that the user has finished. */
  finishedField: string
  /** The name of the field with the number of all items. */
  publishedField: string
  /** Only for content kinds with certificates. */
  certificates?: {
    /** The server's name for the list of certificates. */
    type: string
    /** The first part of the field names in this list: "webcast" for "webcast_id" and "webcast_title". */
    fieldPrefix: string
    readCertificate: (id: Id) => Promise<CertificateReply>
  }
}

/** The progress tab shows the content kinds in this order. */
export const contentKindsWithProgress: ContentKindWithProgress[] = [
  {
    kind: 'courses',
    progressField: 'user_group_training_progress',
    finishedField: 'qty_group_trainings_certified',
    publishedField: 'qty_group_trainings_published',
    certificates: { type: 'group_trainings', fieldPrefix: 'group_training', readCertificate: readCourseCertificate },
  },
  {
    kind: 'trails',
    progressField: 'user_trails_progress',
    finishedField: 'qty_trails_certified',
    publishedField: 'qty_trails_published',
  },
  {
    kind: 'presentials',
    progressField: 'user_presential_progress',
    finishedField: 'qty_presential_certified',
    publishedField: 'qty_presential_published',
    certificates: {
      type: 'presential_events',
      fieldPrefix: 'presential_event',
      readCertificate: (id) => readEventCertificate('presentials', { id }),
    },
  },
  {
    kind: 'live_classes',
    progressField: 'user_live_classes_progress',
    finishedField: 'qty_live_classes_certified',
    publishedField: 'qty_live_classes_published',
    certificates: {
      type: 'live_classes',
      fieldPrefix: 'live_class',
      readCertificate: (id) => readEventCertificate('live_classes', { id }),
    },
  },
  {
    kind: 'webinars',
    progressField: 'user_webcasts_progress',
    finishedField: 'qty_webcasts_certified',
    publishedField: 'qty_webcasts_published',
    certificates: {
      type: 'webcasts',
      fieldPrefix: 'webcast',
      readCertificate: (id) => readEventCertificate('webinars', { id }),
    },
  },
  {
    kind: 'podcasts',
    progressField: 'user_podcasts_progress',
    finishedField: 'qty_podcasts_certified',
    publishedField: 'qty_podcasts_published',
  },
]

/** Returns the content kinds that the selected company has turned on. */
export const getEnabledContentKindsWithProgress = () =>
  contentKindsWithProgress.filter(({ kind }) => getSelectedCompany()?.[contentKinds[kind].enabledSetting])

/** Returns the user's progress in a content kind: in per cent, and as the number of finished and of all items. */
export const getContentKindProgress = (
  { progressField, finishedField, publishedField }: ContentKindWithProgress,
  statistics: LearningStatistics,
) => ({
  percent: Math.round(Number(statistics[progressField]) || 0),
  finished: Number(statistics[finishedField]) || 0,
  published: Number(statistics[publishedField]) || 0,
})
