import type { RouteLocationRaw } from 'vue-router'
import { router, routerHistory } from './router'

// The entries of the browser's history. vue-router adds one for each page. This file changes some of them, so that the back
// button works as users expect, and tells where the user has come from.

/**
 * Whether the browser shows the URL of this page. After a click on the back button, the URL changes at once, but the page
 * only when it has loaded. After a click on a link, the page changes first.
 */
export const hasBrowserUrl = (page: { fullPath: string }) =>
  router.resolve(routerHistory.location).fullPath === page.fullPath

// --- Redirects ---

const addEntry = routerHistory.push

// If the URL that redirects already has a history entry, replace that entry. Otherwise the back button would return to
// that URL and be redirected again, forever.
router.beforeResolve(({ redirectedFrom }) => {
  const hasEntry = redirectedFrom !== undefined && hasBrowserUrl(redirectedFrom)
  // vue-router calls `push` when it opens the page.
  routerHistory.push = hasEntry ? routerHistory.replace : addEntry
})

// --- URLs typed in the address bar ---

// Works around a problem of vue-router: an entry created in the address bar has the same `position` as the previous entry.
// If a guard then cancels a navigation, vue-router goes back too far and leaves the app. `position` is internal to
// vue-router: check this after an update.
routerHistory.listen((url, _, { delta }) => {
  const isNewEntry = delta === 0
  if (!isNewEntry) return
  routerHistory.state.position = Number(routerHistory.state.position) + 1
  routerHistory.replace(url)
})

// --- Changing the URL ---

/**
 * Changes the URL of the current page. `router.replace` would be a navigation: it would end the loading overlay, scroll to the
 * top, and cancel a navigation that the user has just started.
 */
export function replaceUrlOfCurrentPage(location: RouteLocationRaw) {
  const page = router.resolve(location)
  // After a click on the back button, the browser already shows the URL of the previous page. Don't replace that URL.
  if (hasBrowserUrl(router.currentRoute.value)) routerHistory.replace(page.fullPath)
  router.currentRoute.value = page
}

// --- The first page of a visit ---

/**
 * Adds a second history entry for the first page of a visit. Without this entry, the back button would leave the app,
 * and no route guard could close a dialog instead.
 * If no guard cancels the navigation, the back button skips the extra entry.
 */
export function duplicateFirstHistoryEntry() {
  const isFirstEntry = !routerHistory.state.back
  if (isFirstEntry) addEntry(routerHistory.location, { isDuplicateOfFirst: true })
}

// --- The previous page ---

/**
 * Whether the user came to this page from another page of the app. The duplicate history entry of the first page doesn't
 * count. Other entries can have the same URL as the previous one, too, for example after a search for a podcast on the
 * podcasts page.
 */
export function hasPreviousPage() {
  const { back, isDuplicateOfFirst } = routerHistory.state
  const isFirstPage = isDuplicateOfFirst && back === router.currentRoute.value.fullPath
  return Boolean(back) && !isFirstPage
}

/** Returns the page that the user has left to come to this page, by a link or with the back button. */
export function getPreviousPage() {
  // If the user has come with the back button, the page that they have left is the next entry.
  const { back, forward } = routerHistory.state
  const url = forward ?? back
  return typeof url === 'string' ? router.resolve(url) : undefined
}
