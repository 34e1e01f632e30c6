import { type RouteLocationNormalized, START_LOCATION } from 'vue-router'
import { reloadPageIfRequiredChunkMissing } from '../missing_chunks'
import { notify } from '../notify'
import { reloadPageIfChunkMissing, reloadPageOnceIfChunkMissing } from '../reload_page'
import { logError } from '../reporting/log_error'
import { router } from '../router'
import { getter } from '../state'

// If the code of a page can't be loaded, the user can click the link again. If it fails again, the browser reloads the app,
// because a new release may have removed the old files.

/** Whether a page has failed to load since the last page reload. */
let hasFailedBefore = false
/** The page that the user has requested last. */
let requestedPage: unknown

/** Reloads the app with the page that has failed to load, if that helps. Returns whether it does. */
async function reloadApp(failedPage: RouteLocationNormalized, from: RouteLocationNormalized) {
  const isFirstPage = from === START_LOCATION
  if (isFirstPage) return reloadPageOnceIfChunkMissing()

  // After a sign-in, the page still shows the sign-in form, so there is no link that the user could click again.
  const isVisitorPage = from.meta.parent === 'open' || from.meta.parent === 'portfolio'
  const isAfterSignIn = isVisitorPage && getter('common/access_token') !== ''
  const canClickAgain = !isAfterSignIn && !hasFailedBefore
  if (canClickAgain) return false
  return reloadPageIfChunkMissing(router.resolve(failedPage).href, () => requestedPage === failedPage)
}

/** Call this before other functions that add route guards, because a guard can cancel a navigation. */
export function handlePageLoadErrors() {
  router.beforeEach((to) => {
    requestedPage = to
  })
  router.onError(async (error, to, from) => {
    logError(error)
    const isReloading = await reloadApp(to, from)
    const hasOpenedOtherPage = requestedPage !== to
    if (isReloading || hasOpenedOtherPage) return
    hasFailedBefore = true
    notify('negative', 'an_unexpected_error_has_occurred_try_again')
  })
  // Safari cancels the loading of a page when the user opens another website. That isn't a failure, so reset the flag when
  // the user comes back.
  window.addEventListener('pageshow', ({ persisted }) => {
    if (persisted) hasFailedBefore = false
  })
  router.afterEach((to, from, failure) => {
    if (!failure && to.path !== from.path) void reloadPageIfRequiredChunkMissing()
  })
}
