/*
 * Answers the global search by running one text filter over the FAQ and over the records of each
 * repository that has a result field. The reply starts with empty lists, so the client finds every
 * field even if nothing matches.
 */
import { Hono } from 'hono'
import type { GlobalSearchItem, GlobalSearchReply } from '@/api/search'
import { getSignedInUser } from '../http'
import type { ContentRecord } from '../kinds/content_repository'
import type { DemoState } from '../state'

/**
 * The fields that the filter and the results use, so that FAQ entries can pass through the same
 * function as content records.
 */
type SearchableRecord = Pick<ContentRecord, 'id' | 'title' | 'code' | 'description'>

const faqRecords: SearchableRecord[] = [
  {
    id: 1,
    title: 'How do I get my certificate?',
    description: '<p>Finish the course, then open it again: the certificate is at its top.</p>',
  },
]

/** The global search. Returns up to five results for each content kind. */
export const createSearchRoutes = (state: DemoState) =>
  new Hono().get('/global_search/search/', (context) => {
    const { id: userId } = getSignedInUser(context).record
    // Without a search text, the empty string matches every record, and the reply contains the
    // first five of each list.
    const searchText = context.req.query('search')?.toLowerCase() ?? ''
    const searchRecords = (records: SearchableRecord[]) =>
      records
        .filter(({ title, description }) => `${title} ${description}`.toLowerCase().includes(searchText))
        .slice(0, 5)
        .map(({ id, title, code, description = '' }): GlobalSearchItem => ({
          id,
          title,
          code: code ?? undefined,
          description,
          tags__title: [],
        }))

    const results: GlobalSearchReply = {
      trainings: [],
      live_classes: [],
      events: [],
      trails: [],
      webinars: [],
      podcasts: [],
      library_files: [],
      news: [],
      messages: [],
      faq: searchRecords(faqRecords),
    }
    for (const repository of Object.values(state.contentRepositories)) {
      // Repositories without a result field aren't searched. Each field should belong to one
      // repository, because a second one would replace the results of the first.
      if (repository.options.searchResultField)
        results[repository.options.searchResultField] = searchRecords(repository.getRecords(userId))
    }
    return context.json(results)
  })
