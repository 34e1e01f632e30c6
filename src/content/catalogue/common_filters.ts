import type { Id } from '@/api/records'
import type { FilterSelectConfig, FilterToggle, SortOrder } from './catalogue_config'

// Filters and sort orders that several list pages use.

export const areaFilterSelect = {
  name: 'selected_areas',
  label: 'category',
  all: 'all_f',
  options: 'country_areas',
  isSearchable: true,
} satisfies FilterSelectConfig

export const areaTagAndGroupFilterSelects = [
  areaFilterSelect,
  { name: 'selected_tags', label: 'tags', all: 'all', options: 'tags', dependsOnArea: 'optionsOfArea' },
  { name: 'selected_groups', label: 'groups', all: 'all', options: 'groups_user', isSearchable: true },
] satisfies FilterSelectConfig[]

/** Converts the areas, tags or categories of a response to the options of a filter. */
export const toFilterOptions = (records: { id: Id; name?: string; title?: string }[]) =>
  records.map(({ id, name, title }) => ({ value: id, label: name ?? title ?? '' }))

export const progressAndBookmarkFilterToggles = [
  { name: 'progress', value: 'to-do', label: 'to_do', icon: 'fal fa-battery-empty' },
  { name: 'progress', value: 'in-progress', label: 'in_progress', icon: 'fal fa-battery-half' },
  { name: 'progress', value: 'finished', label: 'done', icon: 'fal fa-battery-full' },
  { name: 'favorite', value: 'favorites', label: 'bookmarks', icon: 'fal fa-heart' },
] satisfies FilterToggle[]

export const enrolmentFilterToggles = [
  { name: 'subscription_type', value: 'mandatory', label: 'mandatory', icon: 'fal fa-exclamation-triangle' },
  { name: 'subscription_type', value: 'subscribed', label: 'enrolled', icon: 'fal fa-users-class' },
] satisfies FilterToggle[]

/** The names of the course filters in the courses API. The podcasts API has the same names. */
export const courseAndPodcastQueryParameters = {
  search: 'search',
  favorite: 'favorited',
  selected_areas: 'areas',
  selected_groups: 'user_groups',
  selected_tags: 'tags',
  progress: 'progress',
} as const

export const dateAndTitleSortOrders: SortOrder[] = [
  { label: 'last', value: '-created_date' },
  { label: 'title_a_z', value: 'title' },
]

export const dateTitleAndLikesSortOrders: SortOrder[] = [...dateAndTitleSortOrders, { label: 'likes', value: '-likes' }]

export const allSortOrders: SortOrder[] = [
  ...dateTitleAndLikesSortOrders,
  { label: 'mandatory', value: '-is_mandatory', isAboutEnrolment: true },
  { label: 'enrolled', value: '-is_subscribed', isAboutEnrolment: true },
]
