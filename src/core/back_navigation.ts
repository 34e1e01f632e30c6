import type { RouteLocationNormalized } from 'vue-router'
import { hasBrowserUrl } from './browser_history'
import { isNativeApp, minimizeApp } from './native_app'
import { router, routerHistory } from './router'

// Tells route guards whether the user has pressed the browser's back button. And lets the back button skip history entries
// with the same URL, because the page wouldn't change.

/** The URL that the user has left with the back button. Only set until the previous page has loaded. */
let urlLeftByBackButton: string | undefined

routerHistory.listen((_, previousUrl, { delta }) => {
  const isBackButton = delta < 0
  urlLeftByBackButton = isBackButton ? previousUrl : undefined
})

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
