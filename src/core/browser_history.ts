import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { isNativeApp, minimizeApp } from './native_app'
import { router, routerHistory } from './router'

// Makes the browser's back button work as users expect. vue-router does most of this. This file adds:
// - `isBackNavigation` tells route guards whether the user has pressed the back button.
// - Entries with the same URL: the back button skips them, because the page wouldn't change.
// - Redirects: the new URL replaces the entry of the URL that redirects.
// - `replaceUrlOfCurrentPage` changes the URL without a navigation.
// - `duplicateFirstHistoryEntry` lets the back button close a dialog on the first page of a visit.

/**
 * Whether the browser shows the URL of this page. After a click on the back button, the URL changes at once, but the page
 * only when it has loaded. After a click on a link, the page changes first.
 */
const hasBrowserUrl = (page: { fullPath: string }) => router.resolve(routerHistory.location).fullPath === page.fullPath

// --- Going back ---

/** The URL that the user has left with the back button. Only set until the previous page has loaded. */
let urlLeftByBackButton: string | undefined

routerHistory.listen((url, previousUrl, { delta }) => {
  const isBackButton = delta < 0
  urlLeftByBackButton = isBackButton ? previousUrl : undefined
  const isEditedInAddressBar = delta === 0
  if (isEditedInAddressBar) correctEntryPosition(url)
})

/**
 * Works around a problem of vue-router: an entry created in the address bar has the same `position` as the previous
 * entry. If a guard then cancels a navigation, vue-router goes back too far and leaves the app. `position` is internal to
 * vue-router: check this after an update.
 */
function correctEntryPosition(url: string) {
  routerHistory.state.position = Number(routerHistory.state.position) + 1
  routerHistory.replace(url)
}

/**
 * For route guards: whether the back button has caused this navigation. Returns `false` if the user has clicked a link
 * since then.
 */
export const isBackNavigation = (to: RouteLocationNormalized) => urlLeftByBackButton !== undefined && hasBrowserUrl(to)

router.onError(() => {
  urlLeftByBackButton = undefined
})

router.afterEach((to, _, failure) => {
  const hasSameUrlAsBefore = routerHistory.location === urlLeftByBackButton
  urlLeftByBackButton = undefined
  if (failure || !hasSameUrlAsBefore) return
  // After a sign-out, all earlier entries redirect to the sign-in page. Skipping them all would leave the app.
  const isRedirectToVisitorPage = to.redirectedFrom && to.meta.parent !== 'closed'
  if (!isRedirectToVisitorPage) goFurtherBack()
})

/**
 * Skips a history entry. From the app's first entry, a browser returns to the previous website, but the native app has
 * nothing to return to and is minimized.
 */
function goFurtherBack() {
  if (isNativeApp && !routerHistory.state.back) minimizeApp()
  else window.history.back()
}

// --- Redirects ---

// If the URL that redirects already has a history entry, replace that entry. Otherwise the back button would return to
// that URL and be redirected again, forever.
let mustReplaceEntry = false
router.beforeResolve(({ redirectedFrom }) => {
  mustReplaceEntry = redirectedFrom !== undefined && hasBrowserUrl(redirectedFrom)
})

const addEntry = routerHistory.push
// vue-router calls this function when it opens a page.
routerHistory.push = (url, state) => {
  if (mustReplaceEntry) routerHistory.replace(url, state)
  else addEntry(url, state)
}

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
