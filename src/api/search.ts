import { $http } from '@/core/http'

export interface GlobalSearchItem {
  id: number
  title: string
  code?: string
  /** HTML. */
  description: string
  tags__title?: string[] | null
}

type SearchResultList =
  | 'trainings'
  | 'live_classes'
  | 'events'
  | 'trails'
  | 'webinars'
  | 'podcasts'
  | 'library_files'
  | 'news'
  | 'messages'
  | 'faq'

/** Search results by content kind. */
export type GlobalSearchReply = Partial<Record<SearchResultList, GlobalSearchItem[] | null>>

export async function searchAllContent(search: string) {
  const { data } = await $http.get<GlobalSearchReply>('/global_search/search/', {
    params: { search },
    canBeNull: true,
  })
  return data
}
