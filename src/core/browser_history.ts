import type { RouteLocationNormalized } from 'vue-router'
import { isNativeApp, minimizeApp } from './native_app'
import { router, routerHistory } from './router'

// The back button: changes how vue-router writes the browser's history, and tells whether the user has gone back.

/**
 * Whether the browser's URL is the URL of the given page. During a navigation, the browser may already have the next
 * page's URL.
 */
const isBrowserAt = (page?: { fullPath: string }) => router.resolve(routerHistory.location).fullPath === page?.fullPath

// --- Navigation with the back button ---

/** During a navigation with the back button: the URL that the user has left. Its page may not have loaded yet. */
let urlLeftByBackButton: string | undefined

/**
 * For route guards: whether the back button has caused this navigation, and not a link that the user has clicked since
 * then.
 */
export const isBackNavigation = (to: RouteLocationNormalized) => urlLeftByBackButton !== undefined && isBrowserAt(to)

routerHistory.listen((url, previousUrl, { delta }) => {
  urlLeftByBackButton = delta < 0 ? previousUrl : undefined
  const isEditedInAddressBar = delta === 0
  if (!isEditedInAddressBar) return
  // Works around a problem of vue-router: the new history entry has the same `position` as the previous entry. If a
  // guard then cancels a navigation, vue-router goes back too far and leaves the app. `position` is internal to
  // vue-router: check this after an update.
  routerHistory.state.position = Number(routerHistory.state.position) + 1
  routerHistory.replace(url)
})

router.onError(() => {
  urlLeftByBackButton = undefined
})

router.afterEach((to, _, failure) => {
  const hasSameUrlAsBefore = routerHistory.location === urlLeftByBackButton
  urlLeftByBackButton = undefined
  // After a sign-out, all earlier entries redirect to the sign-in page. Don't skip those: that would leave the app.
  const isRedirectToVisitorPage = to.redirectedFrom && to.meta.parent !== 'closed'
  if (!failure && hasSameUrlAsBefore && !isRedirectToVisitorPage) goFurtherBack()
})

/**
 * Skips a history entry. From the app's first entry, a browser returns to the previous website, but the native app has
 * nothing to return to and is minimized.
 */
function goFurtherBack() {
  if (isNativeApp && !routerHistory.state.back) minimizeApp()
  else window.history.back()
}

// --- History entries ---

// When a guard redirects from a URL that already has a history entry, replace that entry. Otherwise the back button
// would return to that entry and be redirected again, forever.
const pushEntry = routerHistory.push
let mustReplaceEntry = false
router.beforeResolve(({ redirectedFrom }) => {
  mustReplaceEntry = isBrowserAt(redirectedFrom)
})
routerHistory.push = (url, state) => (mustReplaceEntry ? routerHistory.replace : pushEntry)(url, state)

/**
 * Adds a second history entry for the first page of a visit. Without this entry, the back button would leave the app,
 * and no route guard could close a dialog instead.
 * If no guard cancels the navigation, the back button skips the extra entry.
 */
export function duplicateFirstHistoryEntry() {
  if (!routerHistory.state.back) pushEntry(routerHistory.location)
}

/**
 * Whether the user came to this page from another page of the app. The duplicate history entry of the first page doesn't
 * count.
 */
export function hasPreviousPage() {
  const { back } = routerHistory.state
  return Boolean(back) && back !== router.currentRoute.value.fullPath
}
