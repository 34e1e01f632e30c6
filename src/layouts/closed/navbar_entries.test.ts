import { expect, it } from 'vitest'
import type { CompanyRecord } from '@/api/records'
import { getDesktopNavbarEntries, getPhoneNavbarEntries, isActiveNavbarEntry, type NavbarEntry } from './navbar_entries'

const createCompany = (settings: Partial<CompanyRecord>) => settings as CompanyRecord
/** Returns the names of the menu entries. The names in a group become a nested list. */
const getNames = (entries: NavbarEntry[]): unknown[] =>
  entries.map((entry) => {
    if (entry.type === 'group') return getNames(entry.entries)
    return entry.type === 'page' ? entry.route : entry.text
  })

const pages = { has_home: true, has_courses: true, has_trails: true, has_library: true, has_about: true }
const customLink = { navbar_text: 'Shop', navbar_link: 'https://shop.example' }

it.each([
  [
    'the company’s start page comes first',
    { ...pages, home_route: 'courses' },
    {},
    ['courses', 'home', 'trails', 'library', 'about'],
    ['home', ['courses', 'trails'], 'search', 'library'],
  ],
  [
    'a start page inside a group stays in the group',
    { ...pages, home_route: 'courses', has_merged_content: true },
    customLink,
    ['home', 'Shop', ['courses', 'trails'], 'library', 'about'],
    ['home', ['Shop', 'courses', 'trails'], 'search', 'library'],
  ],
  [
    'an unknown start page and a custom link without a URL are ignored',
    { ...pages, home_route: 'x' },
    { navbar_text: 'Shop' },
    ['home', 'courses', 'trails', 'library', 'about'],
    ['home', ['courses', 'trails'], 'search', 'library'],
  ],
  [
    'an empty group is left out',
    { has_merged_content: true, has_news: true, home_route: 'news' },
    {},
    ['news'],
    ['news', 'search'],
  ],
])('the navigation menu: %s', (_, company, link, desktopNames, phoneNames) => {
  expect(getNames(getDesktopNavbarEntries(createCompany(company), link))).toEqual(desktopNames)
  expect(getNames(getPhoneNavbarEntries(createCompany(company), link))).toEqual(phoneNames)
})

it('the menu highlights the entry of the current page, or the group with that entry', () => {
  const courses: NavbarEntry = { type: 'page', route: 'courses', text: '' }
  const group: NavbarEntry = { type: 'group', entries: [], text: '' }
  const externalLink: NavbarEntry = { type: 'external link', url: '', text: '' }
  expect([
    isActiveNavbarEntry(courses, 'courses'),
    isActiveNavbarEntry(group, 'courses'),
    isActiveNavbarEntry(group, 'library'),
    isActiveNavbarEntry(externalLink, ''),
  ]).toEqual([true, true, false, false])
})
