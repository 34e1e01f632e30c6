import type { MessageKey } from '@/catalogue'
import type { ClientRecord } from '@/core/state/records'

interface Row {
  flag: keyof ClientRecord
  title: keyof ClientRecord
  titleKey: MessageKey
  placeholder: keyof ClientRecord
  comments?: keyof ClientRecord
  bannerType: number
}

export const contentKinds = {
  courses: { flag: 'has_courses', title: 'title_trainings', titleKey: 'online_courses', placeholder: 'group_training_placeholder', comments: 'use_comments_group_training', bannerType: 1 },
  live_classes: { flag: 'has_live_classes', title: 'title_live_classes', titleKey: 'live_classes', placeholder: 'live_class_placeholder', comments: 'use_comments_live_class', bannerType: 7 },
  presentials: { flag: 'has_presential', title: 'title_presential', titleKey: 'presential_courses', placeholder: 'presential_event_placeholder', comments: 'use_comments_presential', bannerType: 10 },
  trails: { flag: 'has_trails', title: 'title_trails', titleKey: 'trails', placeholder: 'group_training_placeholder', comments: 'use_comments_trail', bannerType: 2 },
  webinars: { flag: 'has_webcasts', title: 'title_webcasts', titleKey: 'webinars', placeholder: 'webcast_placeholder', comments: 'use_comments_webcast', bannerType: 3 },
  podcasts: { flag: 'has_podcasts', title: 'title_podcasts', titleKey: 'podcasts', placeholder: 'podcast_placeholder', comments: 'use_comments_podcast', bannerType: 6 },
  library: { flag: 'has_library', title: 'title_library', titleKey: 'library', placeholder: 'group_library_file_placeholder', bannerType: 8 },
  news: { flag: 'has_news', title: 'title_news', titleKey: 'news', placeholder: 'news_placeholder', comments: 'use_comments_news', bannerType: 9 },
} as const satisfies Record<string, Row>

export type ContentKind = keyof typeof contentKinds
