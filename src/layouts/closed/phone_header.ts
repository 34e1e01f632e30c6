import {
  type ContentKind,
  contentKinds,
  contentKindsInCourseMenu,
  getContentKindConfig,
  getContentKindTitleOrTextKey,
} from '@/content/content_kinds'
import type { CompanyRecord } from '@/api/records'
import type { RouteName } from '@/core/router'

// The title and the back button in the header on phones. Both depend on the current page.

const isListPage = (routeName: string): routeName is ContentKind => Object.hasOwn(contentKinds, routeName)

/** Returns the kind of a course or event from the route of its page. Example: the route "course" has the kind "courses". */
const findKindByDetailPage = (routeName: string) =>
  contentKindsInCourseMenu.find((kind) => getContentKindConfig(kind).itemRoute === routeName)

// --- Title ---

/**
 * Returns the header's title: a text key, or the company's own name for a kind of content. Empty if the page itself shows
 * a title.
 */
export function getPhoneHeaderTitle(routeName: string, company: CompanyRecord | undefined): string {
  if (!company) return ''
  const contentKind = getContentKindInTitle(routeName)
  if (contentKind) return getContentKindTitleOrTextKey(contentKind, company)
  if (routeName === 'faq') return 'frequently_asked_questions'
  // The names of these routes are also their text keys.
  return ['support', 'privacy_policy', 'terms_and_conditions'].includes(routeName) ? routeName : ''
}

function getContentKindInTitle(routeName: string): ContentKind | undefined {
  if (isListPage(routeName)) return routeName
  if (routeName === 'news_single') return 'news'
  if (['trail_course', 'trail_presential', 'presentials_catalogs'].includes(routeName)) return 'trails'
  return findKindByDetailPage(routeName)
}

// --- Back button ---

/** Besides the lists of content, the back button opens the home page from these pages. */
const otherPagesBelowHome = [
  'faq',
  'support',
  'privacy_policy',
  'terms_and_conditions',
  'profile',
  'about',
  'about_the_team',
]

/** Pages inside a learning trail. The back button opens the trail. */
const pagesBelowTrail = ['trail_course', 'trail_webinar', 'trail_live_class', 'presentials_catalogs']

interface BackButtonRoute {
  name: RouteName
  params?: Record<string, string>
}

/** Returns the route that the back button opens, or `undefined` to go back in the browser history. */
export function getBackButtonRoute(
  routeName: string,
  { id_trail = '', id_catalog = '' }: Record<string, string | undefined>,
): BackButtonRoute | undefined {
  if (isListPage(routeName) || otherPagesBelowHome.includes(routeName)) return { name: 'home' }
  if (pagesBelowTrail.includes(routeName)) return { name: 'trail', params: { id: id_trail } }
  if (routeName === 'trail_presential') return { name: 'presentials_catalogs', params: { id_trail, id: id_catalog } }
  const contentKind = findKindByDetailPage(routeName)
  return contentKind && { name: contentKind }
}
