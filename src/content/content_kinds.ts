import { type TextKey, translateServerText } from '@/texts'
import type { CompanyRecord } from '@/api/records'
import type { RouteName } from '@/core/router'
import { getSelectedCompany } from '@/session/selected_company'

interface ContentKindConfig {
  /** Route to a single item, such as a course. */
  itemRoute?: RouteName
  /** Route to the list, with a title to search for. */
  searchRoute?: RouteName
  /**
   * Company setting that shows this content kind in the menus and in the user's progress. The home page, the search and the
   * routes don't check it.
   */
  enabledSetting: keyof CompanyRecord
  /** Company setting with the company's own name for this content kind. */
  titleSetting: keyof CompanyRecord
  /** Name of this content kind for companies that have no own name for it. */
  defaultTitle: TextKey
  /** Id of this content kind in the banners API. */
  bannerType: number
  /** Company setting that turns reviews on. */
  reviewsSetting?: keyof CompanyRecord
}

/** All content kinds, in the order of the menus. Each key is also the route name of the list. */
export const contentKinds = {
  courses: {
    itemRoute: 'course',
    enabledSetting: 'has_courses',
    titleSetting: 'title_trainings',
    defaultTitle: 'online_courses',
    bannerType: 1,
    reviewsSetting: 'use_comments_group_training',
  },
  live_classes: {
    itemRoute: 'live_class',
    enabledSetting: 'has_live_classes',
    titleSetting: 'title_live_classes',
    defaultTitle: 'live_classes',
    bannerType: 7,
    reviewsSetting: 'use_comments_live_class',
  },
  presentials: {
    itemRoute: 'presential',
    enabledSetting: 'has_presential',
    titleSetting: 'title_presential',
    defaultTitle: 'presential_courses',
    bannerType: 10,
    reviewsSetting: 'use_comments_presential',
  },
  trails: {
    itemRoute: 'trail',
    enabledSetting: 'has_trails',
    titleSetting: 'title_trails',
    defaultTitle: 'trails',
    bannerType: 2,
    reviewsSetting: 'use_comments_trail',
  },
  webinars: {
    itemRoute: 'webinar',
    enabledSetting: 'has_webcasts',
    titleSetting: 'title_webcasts',
    defaultTitle: 'webinars',
    bannerType: 3,
    reviewsSetting: 'use_comments_webcast',
  },
  podcasts: {
    searchRoute: 'podcasts-search-name',
    enabledSetting: 'has_podcasts',
    titleSetting: 'title_podcasts',
    defaultTitle: 'podcasts',
    bannerType: 6,
    reviewsSetting: 'use_comments_podcast',
  },
  library: {
    itemRoute: 'library_single',
    searchRoute: 'library-search-name',
    enabledSetting: 'has_library',
    titleSetting: 'title_library',
    defaultTitle: 'library',
    bannerType: 8,
  },
  news: {
    itemRoute: 'news_single',
    enabledSetting: 'has_news',
    titleSetting: 'title_news',
    defaultTitle: 'news',
    bannerType: 9,
  },
} as const satisfies Record<string, ContentKindConfig>

export type ContentKind = keyof typeof contentKinds

/**
 * Returns the settings of a content kind, including the optional settings. With `contentKinds[kind]`, the type checker
 * only allows settings that all possible kinds have.
 */
export const getContentKindConfig = (kind: ContentKind): ContentKindConfig => contentKinds[kind]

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
  company?.[contentKinds[kind].titleSetting] || contentKinds[kind].defaultTitle

/** Returns the name of a content kind in the user's language. Companies can choose their own names. */
export const getContentKindTitle = (kind: ContentKind) =>
  translateServerText(getContentKindTitleOrTextKey(kind, getSelectedCompany()))
