import type { PagedResponse } from '@/api/paged'
import type { MessageKey } from '@/texts'
import type { CatalogueKind, FilterName, FilterSelect, FilterToggle, Ordering, QueryNames } from './filters'

/** What one catalogue page is made of, besides its card. What is left out is as on most of them. */
export interface Catalogue<K extends CatalogueKind = CatalogueKind, T = unknown> {
  /** Names the route, the store module of the filters, the texts and the banners. */
  kind: K
  load: (query: Record<string, unknown>) => Promise<PagedResponse<T>>
  query: QueryNames<K>
  selects: FilterSelect<Extract<FilterSelect['name'], FilterName<K>>>[]
  toggles?: FilterToggle<Extract<FilterToggle['name'], FilterName<K>>>[]
  /** None where the server's order stands. */
  orderings?: Ordering[]
  /** The firm's flag that lets learners enrol by themselves; without it no filter or order speaks of enrolment. */
  subscriptionFlag?: 'use_training_subscription' | 'use_trail_subscription'
  /** Which filters are taken up when the page is entered anew. Desktops take up all, phones only the progress. */
  keeps?: 'all' | 'none'
  /** Milliseconds after the last letter; otherwise 500. */
  searchPause?: number
  /** With one of these an empty list speaks of the filter. */
  countsAsFiltered?: FilterName<K>[]
  /** With one of these the phone's filter button stands out; otherwise with any. */
  marksFilter?: FilterName<K>[]
  /** Stands above the cards on phones. */
  phoneHeading?: MessageKey
  /** The page's name for the tag manager, which hears of every search. */
  searchCategory?: string
  /** It hears of every change of filters or order, also without a search text. */
  reportsEveryChange?: true
}

/** These say that a list is filtered, where a catalogue doesn't name its own. */
export const usuallyFiltered: FilterName[] = ['search', 'progress', 'selected_areas', 'favorite', 'selected_categories', 'selected_extensions']
