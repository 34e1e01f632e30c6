import { isNativeApp } from '../native_app'
import { router } from '../router'
import { settings } from '../settings'
import { addProtocolToWwwLink } from './add_missing_protocol'
import { toHttpUrl } from './http_url'
import { parseUrl } from './parse_url'

// Recognizes links to this app, which open a route instead of a new window.

/** The public URL of the app. Inside the native app, `window.location` is an internal URL. */
const getPublicUrl = () => (isNativeApp ? settings.webAddress : window.location.href)

/** Removes the query, the hash, "index.html" and the slash at the end. */
const getBaseUrl = ({ origin, pathname }: URL) => origin + pathname.replace(/\/(index\.html)?$/, '')

const getAppUrls = () => [window.location.href, settings.webAddress].map((url) => getBaseUrl(new URL(url)))

const hasHashRoute = ({ hash }: URL) => hash.startsWith('#/')

/**
 * Parses a link. Only paths and hashes are resolved against the app's URL. Otherwise "shop.example" without a protocol
 * would become a page of this app.
 */
function parseLink(typedLink: string) {
  const link = addProtocolToWwwLink(typedLink)
  const isPathOrHash = /^[/#]/.test(link)
  return parseUrl(link, isPathOrHash ? getPublicUrl() : undefined)
}

/**
 * Returns the full URL of a link to a website or to this app. Returns an empty string if the URL is invalid, or if its
 * protocol isn't http or https.
 */
export const toWebsiteUrl = (link: string) => toHttpUrl(parseLink(link)?.href)

/** Returns the route after the "#" if the link leads to this app: "/news" for "https://academy.example/#/news". */
export function getRouteFromAppLink(url: URL): string | undefined {
  const isAppUrl = getAppUrls().includes(getBaseUrl(url))
  return isAppUrl && hasHashRoute(url) ? url.hash.slice(1) : undefined
}

/**
 * Returns the route of a link to this app that was typed without the "#": "/news" for "https://academy.example/news".
 * Returns `undefined` for paths that match no route: they may be files on the same host.
 */
export function getRouteFromPath(url: URL): string | undefined {
  const linkUrl = `${getBaseUrl(url)}/`
  const appUrl = getAppUrls().find((candidate) => linkUrl.startsWith(`${candidate}/`))
  if (appUrl === undefined || hasHashRoute(url)) return undefined
  const path = linkUrl.slice(appUrl.length, -1) || '/'
  const isUnknownPage = 'catchAll' in router.resolve(path).params
  return isUnknownPage ? undefined : path
}

/** Returns the full URL of a route, for opening it in a new window. */
export const toPublicUrl = (route: string) => `${getBaseUrl(new URL(getPublicUrl()))}/#${route}`
