import type { ReviewedContentKind } from '@/api/reviews'
import { type TextKey, translateServerText } from '@/texts'
import type { CompanyRecord } from '@/api/records'
import type { RouteName } from '@/core/router'
import { getSelectedCompany } from '@/session/selected_company'

/** Images for courses and other items that have no image. The first image that exists is shown. */
interface PlaceholderImages {
  /** Company setting with the URL of a placeholder image. */
  placeholder?: keyof CompanyRecord
  /** Company setting with the URL of a second placeholder image. */
  secondPlaceholder?: keyof CompanyRecord
  /** Name of a file in `public/placeholders`, without ".png". */
  builtInPlaceholder: string
  /** Whether to show no image at all if neither the item nor the company has one. */
  hasOptionalImage?: true
}

interface ContentKindConfig extends PlaceholderImages {
  /** Route to a single item, such as a course. */
  detail?: RouteName
  /** Route to the list that searches for a title. */
  lookUp?: RouteName
  /** Company setting that turns this content kind on. */
  enabledSetting: keyof CompanyRecord
  /**
   * Company setting with the company's own name for this content kind. Without a name, the text
   * `titleKey` is shown.
   */
  title: keyof CompanyRecord
  titleKey: TextKey
  placeholder: keyof CompanyRecord
  /** Company setting that turns reviews on. */
  reviewsSetting?: keyof CompanyRecord
  /** Id of this content kind in the banners API. */
  bannerType: number
  /** Name of this content kind in the reviews API. */
  nameInReviewsApi?: ReviewedContentKind
}

/** All content kinds, in the order of the menus. Each key is also the route name of the list. */
export const contentKinds = {
  courses: {
    detail: 'course',
    enabledSetting: 'has_courses',
    title: 'title_trainings',
    titleKey: 'online_courses',
    placeholder: 'group_training_placeholder',
    builtInPlaceholder: 'course',
    reviewsSetting: 'use_comments_group_training',
    bannerType: 1,
    nameInReviewsApi: 'courses',
  },
  live_classes: {
    detail: 'live_class',
    enabledSetting: 'has_live_classes',
    title: 'title_live_classes',
    titleKey: 'live_classes',
    placeholder: 'live_class_placeholder',
    secondPlaceholder: 'webcast_placeholder',
    builtInPlaceholder: 'webcast',
    reviewsSetting: 'use_comments_live_class',
    bannerType: 7,
    nameInReviewsApi: 'live-classes',
  },
  presentials: {
    detail: 'presential',
    enabledSetting: 'has_presential',
    title: 'title_presential',
    titleKey: 'presential_courses',
    placeholder: 'presential_event_placeholder',
    builtInPlaceholder: 'webcast',
    reviewsSetting: 'use_comments_presential',
    bannerType: 10,
    nameInReviewsApi: 'presentials',
  },
  trails: {
    detail: 'trail',
    enabledSetting: 'has_trails',
    title: 'title_trails',
    titleKey: 'trails',
    placeholder: 'group_training_placeholder',
    builtInPlaceholder: 'course',
    reviewsSetting: 'use_comments_trail',
    bannerType: 2,
    nameInReviewsApi: 'trails',
  },
  webinars: {
    detail: 'webinar',
    enabledSetting: 'has_webcasts',
    title: 'title_webcasts',
    titleKey: 'webinars',
    placeholder: 'webcast_placeholder',
    builtInPlaceholder: 'webcast',
    reviewsSetting: 'use_comments_webcast',
    bannerType: 3,
    nameInReviewsApi: 'webcasts',
  },
  podcasts: {
    lookUp: 'podcasts-search-name',
    enabledSetting: 'has_podcasts',
    title: 'title_podcasts',
    titleKey: 'podcasts',
    placeholder: 'podcast_placeholder',
    builtInPlaceholder: 'podcast',
    hasOptionalImage: true,
    reviewsSetting: 'use_comments_podcast',
    bannerType: 6,
    nameInReviewsApi: 'podcasts',
  },
  library: {
    detail: 'library_single',
    lookUp: 'library-search-name',
    enabledSetting: 'has_library',
    title: 'title_library',
    titleKey: 'library',
    placeholder: 'group_library_file_placeholder',
    builtInPlaceholder: 'file',
    hasOptionalImage: true,
    bannerType: 8,
  },
  news: {
    detail: 'news_single',
    enabledSetting: 'has_news',
    title: 'title_news',
    titleKey: 'news',
    placeholder: 'news_placeholder',
    builtInPlaceholder: 'news',
    reviewsSetting: 'use_comments_news',
    bannerType: 9,
  },
} as const satisfies Record<string, ContentKindConfig>

export type ContentKind = keyof typeof contentKinds

/** Returns the settings of a content kind, with all optional fields. */
export const getContentKindConfig = (kind: ContentKind): ContentKindConfig => contentKinds[kind]

/** Rewards use the same cards as the content kinds. */
export type ContentCardKind = ContentKind | 'rewards'

export const getPlaceholderImages = (kind: ContentCardKind): PlaceholderImages =>
  kind === 'rewards' ? { builtInPlaceholder: 'reward' } : contentKinds[kind]

/** Content kinds that a company can put together in one menu entry. */
export const contentKindsInCourseMenu = [
  'courses',
  'live_classes',
  'presentials',
  'trails',
  'webinars',
  'podcasts',
] as const satisfies ContentKind[]

/** Returns the company's own name for a content kind, or a text key. Pass the result to `translateServerText`. */
export const getContentKindTitleOrTextKey = (kind: ContentKind, company: CompanyRecord | undefined) =>
  company?.[contentKinds[kind].title] || contentKinds[kind].titleKey

/** Returns the name of a content kind in the user's language. Companies can choose their own names. */
export const getContentKindTitle = (kind: ContentKind) =>
  translateServerText(getContentKindTitleOrTextKey(kind, getSelectedCompany()))
