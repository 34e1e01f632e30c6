import type { MessageKey } from '@/texts'
import { $cleanFilter } from '@/core/helpers/clean_filter'
import type { SiteListEntry } from '@/api/records'
import type { Choice } from '@/core/state/modules/filters'
import type { SiteLists } from '@/core/state/modules/kept_on_device'

/** Everything that a catalogue can be filtered by, under the names of the store's fields. */
export interface Filters {
  search: string
  progress: string
  subscription_type: string
  favorite: string
  selected_areas: Choice
  selected_groups: Choice
  selected_tags: Choice
}

export type FilterName = keyof Filters
type SelectName = 'selected_areas' | 'selected_tags' | 'selected_groups'

/** No filter at all. */
export const allOf = (): Filters => ({
  search: '', progress: 'all', subscription_type: 'all', favorite: 'all',
  selected_areas: { value: 'all' }, selected_groups: { value: 'all' }, selected_tags: { value: 'all' },
})

const valueOf = (choice: string | Choice) => (typeof choice === 'string' ? choice : choice.value)

export const isChosen = (name: FilterName, filters: Filters) => valueOf(filters[name]) !== (name === 'search' ? '' : 'all')

// --- The controls ---

export interface FilterSelect {
  name: SelectName
  label: MessageKey
  /** "All", in the gender of the label. */
  all: 'all' | 'all_f'
  list: keyof SiteLists
  /** The options are narrowed by typing. */
  hasTyping?: true
  /** Only what belongs to the chosen area is offered. */
  ofArea?: true
}

export const selects: FilterSelect[] = [
  { name: 'selected_areas', label: 'category', all: 'all_f', list: 'country_areas', hasTyping: true },
  { name: 'selected_tags', label: 'tags', all: 'all', list: 'tags', ofArea: true },
  { name: 'selected_groups', label: 'groups', all: 'all', list: 'groups_user', hasTyping: true },
]

export const ofArea = (entries: SiteListEntry[], area: Choice) =>
  entries.filter(({ areas }) => (areas as { id: unknown }[] | undefined)?.some(({ id }) => id === area.value))

export interface FilterToggle {
  name: 'progress' | 'subscription_type' | 'favorite'
  value: string
  label: MessageKey
  icon: string
}

export const contentToggles: FilterToggle[] = [
  { name: 'subscription_type', value: 'mandatory', label: 'mandatory', icon: 'fal fa-exclamation-triangle' },
  { name: 'subscription_type', value: 'subscribed', label: 'enrolled', icon: 'fal fa-users-class' },
  { name: 'progress', value: 'to-do', label: 'to_do', icon: 'fal fa-battery-empty' },
  { name: 'progress', value: 'in-progress', label: 'in_progress', icon: 'fal fa-battery-half' },
  { name: 'progress', value: 'finished', label: 'done', icon: 'fal fa-battery-full' },
  { name: 'favorite', value: 'favorites', label: 'bookmarks', icon: 'fal fa-heart' },
]

// --- The orders ---

export interface Ordering {
  label: MessageKey
  value: string
  /** Offered only where learners enrol by themselves. */
  ofSubscription?: true
}

export const orderings: Ordering[] = [
  { label: 'last', value: '-created_date' },
  { label: 'title_a_z', value: 'title' },
  { label: 'likes', value: '-likes' },
  { label: 'mandatory', value: '-is_mandatory', ofSubscription: true },
  { label: 'enrolled', value: '-is_subscribed', ofSubscription: true },
]

// --- What is sent ---

/** The server's name for each filter and for the order, in the order of the query. */
export type QueryNames = Partial<Record<FilterName | 'ordering', string>>

/** A filter without a choice is left out; search text and bookmarks always travel. */
export function catalogueQuery(names: QueryNames, filters: Filters, ordering: string) {
  const valueFor = (name: FilterName | 'ordering') => {
    if (name === 'ordering') return ordering
    if (name === 'search') return $cleanFilter(filters.search)
    if (name === 'favorite') return isChosen(name, filters)
    return isChosen(name, filters) ? valueOf(filters[name]) : undefined
  }
  return Object.fromEntries(Object.entries(names).map(([name, sentAs]) => [sentAs, valueFor(name as FilterName | 'ordering')]))
}
