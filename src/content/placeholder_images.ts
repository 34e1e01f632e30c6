import type { CompanyRecord } from '@/api/records'
import type { ContentKind } from './content_kinds'

/** Content that `ContentCard` and `ContentImage` can show. */
export type ContentCardKind = ContentKind | 'rewards'

/** Images for courses and other items that have no image. */
interface PlaceholderImages {
  /** Company settings with the URL of a placeholder image. The first image that exists is shown. */
  companySettings: (keyof CompanyRecord)[]
  /** File in `public/placeholders`, for companies without an own placeholder image. */
  builtInFile: string
  /** Whether to show no image instead of the built-in image. */
  isOptional?: true
}

export const placeholderImages: Record<ContentCardKind, PlaceholderImages> = {
  courses: { companySettings: ['group_training_placeholder'], builtInFile: 'course.png' },
  live_classes: { companySettings: ['live_class_placeholder', 'webcast_placeholder'], builtInFile: 'webcast.png' },
  presentials: { companySettings: ['presential_event_placeholder'], builtInFile: 'webcast.png' },
  trails: { companySettings: ['group_training_placeholder'], builtInFile: 'course.png' },
  webinars: { companySettings: ['webcast_placeholder'], builtInFile: 'webcast.png' },
  podcasts: { companySettings: ['podcast_placeholder'], builtInFile: 'podcast.png', isOptional: true },
  library: { companySettings: ['group_library_file_placeholder'], builtInFile: 'file.png', isOptional: true },
  news: { companySettings: ['news_placeholder'], builtInFile: 'news.png' },
  rewards: { companySettings: [], builtInFile: 'reward.png' },
}
