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
  return removeMissingAndSort(company, [
    getHomeEntry(company),
    getCustomLinkEntry(customLink),
    ...(company.has_merged_content ? [getGroupEntry(company, courseEntries)] : courseEntries),
    ...getOtherContentEntries(company),
    getAboutEntry(company),
  ])
}

/** The bottom bar on phones has space for five icons. So courses and events are always in a group. */
export function getPhoneNavbarEntries(company: CompanyRecord | undefined, customLink: CustomLinkSettings) {
  if (!company) return []
  const groupedEntries = [getCustomLinkEntry(customLink), ...getCourseAndEventEntries(company)]
  return removeMissingAndSort(company, [
    getHomeEntry(company),
    getGroupEntry(company, groupedEntries),
    { type: 'search', text: 'search', icon: 'far fa-search' },
    ...getOtherContentEntries(company),
  ])
}

/** Removes missing entries, and moves the entry of the company's start page to the front, unless it is in a group. */
function removeMissingAndSort({ home_route }: CompanyRecord, entries: (NavbarEntry | undefined)[]) {
  const existingEntries = entries.filter((entry) => entry !== undefined)
  const isStartPage = (entry: NavbarEntry) => entry.type === 'page' && entry.route === home_route
  return [...existingEntries.filter(isStartPage), ...existingEntries.filter((entry) => !isStartPage(entry))]
}

/** Whether the entry opens the current section of the app, or a group contains it. The section is `route.meta.title`. */
export function isActiveNavbarEntry(entry: NavbarEntry, currentSection: string | undefined) {
  if (entry.type === 'page') return entry.route === currentSection
  return entry.type === 'group' && contentKindsInCourseMenu.some((kind) => kind === currentSection)
}

// --- Single entries. The functions return `undefined` if the company doesn't use the entry. ---

function getHomeEntry(company: CompanyRecord): PageEntry | undefined {
  if (!company.has_home) return undefined
  return { type: 'page', route: 'home', text: company.title_home || 'home', icon: 'far fa-home' }
}

function getAboutEntry(company: CompanyRecord): PageEntry | undefined {
  return company.has_about ? { type: 'page', route: 'about', text: 'know_more' } : undefined
}

function getCustomLinkEntry({
  navbar_text: text,
  navbar_link: url,
}: CustomLinkSettings): ExternalLinkEntry | undefined {
  return text && url ? { type: 'external link', url, text } : undefined
}

function getContentEntry(company: CompanyRecord, kind: ContentKind, icon?: IconName): PageEntry | undefined {
  const isEnabled = company[contentKinds[kind].enabledSetting]
  if (!isEnabled) return undefined
  return { type: 'page', route: kind, text: getContentKindTitleOrTextKey(kind, company), icon }
}

const getCourseAndEventEntries = (company: CompanyRecord) =>
  contentKindsInCourseMenu.map((kind) => getContentEntry(company, kind))

type OtherContentKind = Exclude<ContentKind, (typeof contentKindsInCourseMenu)[number]>

/** The icons of all other kinds of content on phones. */
const otherContentIcons: Record<OtherContentKind, IconName> = {
  library: 'far fa-folder',
  news: 'far fa-newspaper',
}

const getOtherContentEntries = (company: CompanyRecord) =>
  (Object.keys(otherContentIcons) as OtherContentKind[]).map((kind) =>
    getContentEntry(company, kind, otherContentIcons[kind]),
  )

type GroupedEntry = GroupEntry['entries'][number]

function getGroupEntry(company: CompanyRecord, groupedEntries: (GroupedEntry | undefined)[]): GroupEntry | undefined {
  const entries = groupedEntries.filter((entry) => entry !== undefined)
  if (!entries.length) return undefined
  return { type: 'group', entries, text: company.merged_content_title || 'content', icon: 'far fa-play' }
}
