import type { ContentKindStatistics } from '@/api/progress'
import type { contentKindsInCourseMenu } from '@/content/content_kinds'

/** A content kind for which the server records the user's progress, and the names of the server's fields. */
export interface ContentKindWithProgress {
  kind: (typeof contentKindsInCourseMenu)[number]
  /** The user's progress in per cent. */
  progressField: keyof ContentKindStatistics
  /** The number of items that the user has finished. */
  finishedField: keyof ContentKindStatistics
  /** The number of all items. */
  publishedField: keyof ContentKindStatistics
}

/** The progress tab shows the content kinds in this order. */
export const contentKindsWithProgress: ContentKindWithProgress[] = [
  {
    kind: 'courses',
    progressField: 'user_group_training_progress',
    finishedField: 'qty_group_trainings_certified',
    publishedField: 'qty_group_trainings_published',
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
  },
  {
    kind: 'live_classes',
    progressField: 'user_live_classes_progress',
    finishedField: 'qty_live_classes_certified',
    publishedField: 'qty_live_classes_published',
  },
  {
    kind: 'webinars',
    progressField: 'user_webcasts_progress',
    finishedField: 'qty_webcasts_certified',
    publishedField: 'qty_webcasts_published',
  },
  {
    kind: 'podcasts',
    progressField: 'user_podcasts_progress',
    finishedField: 'qty_podcasts_certified',
    publishedField: 'qty_podcasts_published',
  },
]
