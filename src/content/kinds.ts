import type { ReviewModule } from '@/api/reviews'
import { type MessageKey, serverText } from '@/texts'
import type { ClientRecord } from '@/api/records'
import type { RouteName } from '@/core/router'
import { selectedClient } from '@/session/selected_client'

// Every kind of content, under the name of its list's route. The order is that of the menus.

interface Pictures {
  /** The firm's picture for items without one; then the client's own, from `public/placeholders`. */
  placeholder?: keyof ClientRecord
  builtIn: string
  /** Another kind's picture that stands in before the client's own. */
  substitute?: keyof ClientRecord
  /** Where neither the item nor the firm has a picture, there is none. */
  isPlain?: true
}

interface Row extends Pictures {
  /** The route of one item. */
  detail?: RouteName
  /** The route of the list, searched for one title: there the kind's items are found by search. */
  lookUp?: RouteName
  flag: keyof ClientRecord
  /** The firm's own name for the kind; without one the key's text is shown. */
  title: keyof ClientRecord
  titleKey: MessageKey
  placeholder: keyof ClientRecord
  comments?: keyof ClientRecord
  bannerType: number
  /** The name of the kind among the reviews. */
  reviews?: ReviewModule
}

export const contentKinds = {
  courses: { detail: 'course', flag: 'has_courses', title: 'title_trainings', titleKey: 'online_courses', placeholder: 'group_training_placeholder', builtIn: 'course', comments: 'use_comments_group_training', bannerType: 1, reviews: 'courses' },
  live_classes: { detail: 'live_class', flag: 'has_live_classes', title: 'title_live_classes', titleKey: 'live_classes', placeholder: 'live_class_placeholder', substitute: 'webcast_placeholder', builtIn: 'webcast', comments: 'use_comments_live_class', bannerType: 7, reviews: 'live-classes' },
  presentials: { detail: 'presential', flag: 'has_presential', title: 'title_presential', titleKey: 'presential_courses', placeholder: 'presential_event_placeholder', builtIn: 'webcast', comments: 'use_comments_presential', bannerType: 10, reviews: 'presentials' },
  trails: { detail: 'trail', flag: 'has_trails', title: 'title_trails', titleKey: 'trails', placeholder: 'group_training_placeholder', builtIn: 'course', comments: 'use_comments_trail', bannerType: 2, reviews: 'trails' },
  webinars: { detail: 'webinar', flag: 'has_webcasts', title: 'title_webcasts', titleKey: 'webinars', placeholder: 'webcast_placeholder', builtIn: 'webcast', comments: 'use_comments_webcast', bannerType: 3, reviews: 'webcasts' },
  podcasts: { lookUp: 'podcasts-search-name', flag: 'has_podcasts', title: 'title_podcasts', titleKey: 'podcasts', placeholder: 'podcast_placeholder', builtIn: 'podcast', isPlain: true, comments: 'use_comments_podcast', bannerType: 6, reviews: 'podcasts' },
  library: { detail: 'library_single', lookUp: 'library-search-name', flag: 'has_library', title: 'title_library', titleKey: 'library', placeholder: 'group_library_file_placeholder', builtIn: 'file', isPlain: true, bannerType: 8 },
  news: { detail: 'news_single', flag: 'has_news', title: 'title_news', titleKey: 'news', placeholder: 'news_placeholder', builtIn: 'news', comments: 'use_comments_news', bannerType: 9 },
} as const satisfies Record<string, Row>

export type ContentKind = keyof typeof contentKinds

/** The same rows where a kind's own row isn't known beforehand. */
export const kindRow = (kind: ContentKind): Row => contentKinds[kind]

/** Rewards are nothing to learn from, but have cards as well. */
export type CardKind = ContentKind | 'rewards'

export const picturesOf = (kind: CardKind): Pictures => (kind === 'rewards' ? { builtIn: 'reward' } : contentKinds[kind])

/** Kinds that a firm may gather under one entry of its menu. */
export const courseKinds = ['courses', 'live_classes', 'presentials', 'trails', 'webinars', 'podcasts'] as const satisfies ContentKind[]

/** How the firm calls this kind of content: its own words, or a key. Shown through `serverText`. */
export const titleOf = (kind: ContentKind, client: ClientRecord | undefined) => client?.[contentKinds[kind].title] || contentKinds[kind].titleKey

/** The same for the selected firm, ready to be shown. */
export const sectionTitle = (kind: ContentKind) => serverText(titleOf(kind, selectedClient()))
