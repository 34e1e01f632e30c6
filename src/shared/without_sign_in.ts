import { type RouteName, router } from '@/core/router'
import { settings } from '@/core/settings'

/** They sign in with what their address holds; every other page does so with a token in its query. */
const signInPages: string[] = ['login_redirect_v2', 'webservice-login'] satisfies RouteName[]

const ownHosts = [window.location.href, settings.webAddress].map((page) => new URL(page).host)

export const isOwnHost = (host: string) => ownHosts.includes(host)

/** Read by the router itself, for which "%74oken" is a token too. None for a page that only signs in. */
function cleanRoute(route: string): string | undefined {
  if (!route) return route
  const { name, path, query, hash } = router.resolve(route)
  if (signInPages.includes(String(name))) return undefined
  const { token, at, ...others } = query
  return token === undefined && at === undefined ? route : router.resolve({ path, query: others, hash }).fullPath
}

/**
 * The address of a link in people's texts, without what would sign its reader in as the writer. The route follows
 * the "#"; the phone app takes a bare path for one.
 */
export function withoutSignIn(address: string): string | undefined {
  if (!URL.canParse(address, window.location.href)) return address
  const { host, origin, pathname, search, hash } = new URL(address, window.location.href)
  if (!isOwnHost(host)) return address
  const given = [pathname + search, hash.replace(/^#\/?/, '/')]
  const [page, route] = given.map(cleanRoute)
  if (page === undefined || route === undefined) return undefined
  return page === given[0] && route === given[1] ? address : `${origin}${page}${route && '#'}${route}`
}
