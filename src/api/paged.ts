/** One page of a list. `next` is empty on the last one. */
export interface PagedResponse<T> {
  /** How many match, over all pages. */
  count: number
  next: string | null
  results: T[]
}
