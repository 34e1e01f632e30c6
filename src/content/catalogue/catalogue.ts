import type { PagedResponse } from '@/api/paged'
import type { FilterName, FilterToggle, QueryNames } from './filters'

/** What one catalogue page is made of, besides its card. */
export interface Catalogue<T = unknown> {
  /** Names the route, the store module of the filters, the texts and the banners. */
  kind: 'courses'
  load: (query: Record<string, unknown>) => Promise<PagedResponse<T>>
  query: QueryNames
  toggles: FilterToggle[]
  /** The firm's flag that lets learners enrol by themselves; without it no filter or order speaks of enrolment. */
  subscriptionFlag: 'use_training_subscription' | 'use_trail_subscription'
  /** Chosen, these make the phone's filter button stand out. */
  marksFilter: FilterName[]
  /** The page's name for the tag manager. */
  searchCategory: string
}
