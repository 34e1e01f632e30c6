import {
  type ContentKind,
  contentKinds,
  contentKindsInCourseMenu,
  getContentKindTitleOrTextKey,
} from '@/content/content_kinds'
import type { CompanyRecord, LayoutSettings } from '@/api/records'
import type { RouteName } from '@/core/router'
import type { IconName } from '@/shared/icons'

// The entries of the navigation bar: in the header on desktops, and at the bottom of the screen on phones.
// They depend on which kinds of content the selected company uses.

interface CommonFields {
  /** A text key, or the company's own title. */
  text: string
  /** Only for phones, which show icons instead of texts. */
  icon?: IconName
}

export interface PageEntry extends CommonFields {
  type: 'page'
  route: RouteName
}

interface ExternalLinkEntry extends CommonFields {
  type: 'external link'
  url: string
}

interface SearchEntry extends CommonFields {
  type: 'search'
}

/** Opens a menu with more entries. */
interface GroupEntry extends CommonFields {
  type: 'group'
  entries: (PageEntry | ExternalLinkEntry)[]
}

export type NavbarEntry = PageEntry | ExternalLinkEntry | SearchEntry | GroupEntry

type CustomLinkSettings = Partial<Pick<LayoutSettings, 'navbar_text' | 'navbar_link'>>

export function getDesktopNavbarEntries(company: CompanyRecord | undefined, customLink: CustomLinkSettings) {
  if (!company) return []
  const courseEntries = getCourseAndEventEntries(company)
  const entries: NavbarEntry[] = [
    ...getHomeEntry(company),
    ...getCustomLinkEntry(customLink),
    ...(company.has_merged_content ? groupEntries(company, courseEntries) : courseEntries),
    ...getOtherContentEntries(company),
  ]
  if (company.has_about) entries.push({ type: 'page', route: 'about', text: 'know_more' })
  return moveStartPageToFront(company, entries)
}

/** The bottom bar on phones has space for five icons. So courses and events are always in a group. */
export function getPhoneNavbarEntries(company: CompanyRecord | undefined, customLink: CustomLinkSettings) {
  if (!company) return []
  const courseEntries = getCourseAndEventEntries(company)
  return moveStartPageToFront(company, [
    ...getHomeEntry(company),
    ...groupEntries(company, [...getCustomLinkEntry(customLink), ...courseEntries]),
    { type: 'search', text: 'search', icon: 'far fa-search' },
    ...getOtherContentEntries(company),
  ])
}

/** Whether the entry opens the current section of the app, or a group contains it. See `RouteMeta.section`. */
export function isActiveNavbarEntry(entry: NavbarEntry, currentSection: string | undefined) {
  if (entry.type === 'page') return entry.route === currentSection
  return entry.type === 'group' && contentKindsInCourseMenu.some((kind) => kind === currentSection)
}

// --- Single entries. Each function returns an empty list if the company doesn't use the entry. ---

const getHomeEntry = (company: CompanyRecord): PageEntry[] =>
  company.has_home ? [{ type: 'page', route: 'home', text: company.title_home || 'home', icon: 'far fa-home' }] : []

const getCustomLinkEntry = ({ navbar_text: text, navbar_link: url }: CustomLinkSettings): ExternalLinkEntry[] =>
  text && url ? [{ type: 'external link', url, text }] : []

const getContentEntry = (company: CompanyRecord, kind: ContentKind, icon?: IconName): PageEntry[] =>
  company[contentKinds[kind].enabledSetting]
    ? [{ type: 'page', route: kind, text: getContentKindTitleOrTextKey(kind, company), icon }]
    : []

const getCourseAndEventEntries = (company: CompanyRecord) =>
  contentKindsInCourseMenu.flatMap((kind) => getContentEntry(company, kind))

/** All other kinds of content. On phones, each of them has its own icon. */
const otherContentKinds: Record<Exclude<ContentKind, (typeof contentKindsInCourseMenu)[number]>, IconName> = {
  library: 'far fa-folder',
  news: 'far fa-newspaper',
}
const getOtherContentEntries = (company: CompanyRecord) =>
  (Object.keys(otherContentKinds) as (keyof typeof otherContentKinds)[]).flatMap((kind) =>
    getContentEntry(company, kind, otherContentKinds[kind]),
  )

const groupEntries = (company: CompanyRecord, entries: GroupEntry['entries']): GroupEntry[] =>
  entries.length
    ? [{ type: 'group', entries, text: company.merged_content_title || 'content', icon: 'far fa-play' }]
    : []

/** Moves the entry of the company's start page to the front, unless the entry is in a group. */
function moveStartPageToFront({ home_route }: CompanyRecord, entries: NavbarEntry[]) {
  const isStartPage = (entry: NavbarEntry) => entry.type === 'page' && entry.route === home_route
  return [...entries.filter(isStartPage), ...entries.filter((entry) => !isStartPage(entry))]
}
