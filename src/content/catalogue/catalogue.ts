import type { PagedResponse } from '@/api/paged'
import type { FilterName, FilterToggle, QueryNames, SubscriptionFlag } from './filters'

/** What one catalogue page is made of, besides its card. */
export interface Catalogue<T = unknown> {
  /** Names the route, the store module of the filters, the texts and the banners. */
  kind: 'courses'
  load: (query: Record<string, unknown>) => Promise<PagedResponse<T>>
  query: QueryNames
  toggles: FilterToggle[]
  /** The client's flag that offers what has to do with enrolment. */
  subscriptionFlag: SubscriptionFlag
  /** Chosen, these make the phone's filter button stand out. */
  marksFilter: FilterName[]
  /** The page's name for the tag manager. */
  searchCategory: string
}
