import type { GlobalSearchItem, GlobalSearchReply } from '@/api/search'
import { translateServerText, t } from '@/texts'
import { type ContentKind, getContentKindConfig, getContentKindTitle } from '@/content/content_kinds'
import { getRouteLocation } from '@/core/router'
import { getSelectedCompany } from '@/session/selected_company'
import type { IconName } from '@/shared/icons'

type ResultKind = ContentKind | 'messages' | 'faq'

/** The kinds of search results, in display order. `list` is the name of the response field that contains the results. */
const resultKinds: Record<ResultKind, { list: keyof GlobalSearchReply; icon: IconName }> = {
  courses: { list: 'trainings', icon: 'fal fa-globe-americas' },
  live_classes: { list: 'live_classes', icon: 'fal fa-broadcast-tower' },
  presentials: { list: 'events', icon: 'fal fa-users-class' },
  trails: { list: 'trails', icon: 'fal fa-sign' },
  webinars: { list: 'webinars', icon: 'fal fa-broadcast-tower' },
  podcasts: { list: 'podcasts', icon: 'fal fa-podcast' },
  library: { list: 'library_files', icon: 'fal fa-file' },
  news: { list: 'news', icon: 'fal fa-newspaper' },
  messages: { list: 'messages', icon: 'fal fa-envelope' },
  faq: { list: 'faq', icon: 'fal fa-question' },
}

/** Groups the search results by kind. Kinds without results are left out. */
export const groupSearchResults = (response: GlobalSearchReply) =>
  (Object.keys(resultKinds) as ResultKind[])
    .map((kind) => ({
      kind,
      title: getGroupTitle(kind),
      icon: resultKinds[kind].icon,
      results: response[resultKinds[kind].list] ?? [],
    }))
    .filter(({ results }) => results.length > 0)

function getGroupTitle(kind: ResultKind) {
  if (kind === 'messages') return t('messages')
  if (kind === 'faq') return translateServerText(getSelectedCompany()?.title_faq || 'faq')
  return getContentKindTitle(kind)
}

/** Returns the route of a search result. Messages and FAQ entries have no page of their own. */
export function getSearchResultRoute(kind: ResultKind, { id, title }: GlobalSearchItem) {
  if (kind === 'messages' || kind === 'faq') return undefined
  const { itemRoute, searchRoute } = getContentKindConfig(kind)
  // Podcasts and files open in their list, which searches for the title.
  if (searchRoute) return getRouteLocation(searchRoute, { params: { name: title } })
  // If the user has closed this result, the URL may still be the same. With `force`, the router opens the result again.
  return getRouteLocation(itemRoute!, { params: { id }, force: true })
}
