import type { Context } from 'hono'
import { paginate } from './http'
import type { ContentRepository, ContentRecord } from './kinds/content_repository'

/** Returns the values by which a record is filtered and sorted. The keys are the names of the query parameters. */
function getFilterValues(repository: ContentRepository, record: ContentRecord): Record<string, unknown> {
  const { progress, resultDate } = repository.getProgress(record)
  const isEnrolled = record.is_subscribed || record.is_self_subscribed
  return {
    ...record,
    is_subscribed: isEnrolled,
    subscription_type: [record.is_mandatory && 'mandatory', isEnrolled && 'subscribed'],
    progress: resultDate ? 'finished' : progress > 0 ? 'in-progress' : 'to-do',
    ...repository.options.getFilterValues?.(record),
  }
}

const toSortKey = (value: unknown) => (typeof value === 'string' ? value.toLowerCase() : Number(value ?? 0))

/** Returns one page of a list. The query parameters search, filter and sort the list. */
export function createContentListResponse(context: Context, repository: ContentRepository, records: ContentRecord[]) {
  const { search = '', ordering = '' } = context.req.query()
  const filters = Object.entries(context.req.queries())

  const isInSearch = ({ title, code }: ContentRecord) =>
    `${title} ${code ?? ''}`.toLowerCase().includes(search.toLowerCase())
  const isInFilters = (filterValues: Record<string, unknown>) =>
    filters.every(([name, selectedValues]) => {
      // Ignore query parameters that aren't filters, such as `page`.
      if (!(name in filterValues)) return true
      const recordValues = [filterValues[name]].flat().map(String)
      // "false" turns a filter off. For example, `favorited=false` returns items with and without a bookmark.
      return selectedValues.some((value) => value === 'false' || recordValues.includes(value))
    })
  const results = records
    .map((record) => ({ record, filterValues: getFilterValues(repository, record) }))
    .filter(({ record, filterValues }) => isInSearch(record) && isInFilters(filterValues))

  const sortField = ordering.replace('-', '')
  const direction = ordering.startsWith('-') ? -1 : 1
  if (sortField) {
    results.sort((a, b) => {
      const [keyA, keyB] = [toSortKey(a.filterValues[sortField]), toSortKey(b.filterValues[sortField])]
      return keyA > keyB ? direction : keyA < keyB ? -direction : a.record.id - b.record.id
    })
  }
  return paginate(
    context,
    results.map(({ record }) => repository.toResponse(record)),
  )
}
