import { getRouteFromAppLink } from '../helpers/app_links'
import { stripSignInTokens } from '../helpers/strip_sign_in_tokens'
import { onAppUrlOpen } from '../native_app'
import { getter } from '../state'
import type { BootContext } from './run_boot_steps'

/**
 * Returns the route for a URL that has opened the native app. Returns `undefined` for the start page without a query.
 */
export function getDeepLinkRoute(link: string): string | undefined {
  const url = new URL(link)
  const route = getRouteFromAppLink(url)
  if (route) return route
  const { pathname, search } = url
  if (pathname !== '/') return pathname + search
  return search ? `/home${search}` : undefined
}

/** Opens the right page when a link opens the native app. */
export async function installDeepLinks({ router }: BootContext) {
  await onAppUrlOpen(async (url) => {
    const route = getDeepLinkRoute(url)
    // The URL that starts the app arrives before the router has opened the first page. Wait for that page, because it would
    // replace the new route.
    await router.isReady()
    if (!route) return
    // If a user is signed in, remove sign-in tokens from the URL. Otherwise the back button could return to this URL, which
    // would end the session. A page that only signs the user in keeps its token: its URL is never shown, because the route
    // guard redirects signed-in users, and `endSession` opens it if the session has expired.
    const isSignedIn = Boolean(getter('common/access_token'))
    const routeWithoutToken = isSignedIn ? stripSignInTokens(route) : undefined
    await router.push(routeWithoutToken ?? route)
  })
}
