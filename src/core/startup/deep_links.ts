import { getRouteFromAppLink } from '../helpers/app_links'
import { onAppUrlOpen } from '../native_app'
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
    const { path, query, hash } = router.resolve(route)
    // With `force`, a second tap on the link opens an article again that the user has closed since then.
    await router.push({ path, query, hash, force: true })
  })
}
