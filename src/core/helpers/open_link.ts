import { isPhoneShell } from '../phone'
import { router } from '../router'
import { settings } from '../settings'

function parse(address: string) {
  try {
    return new URL(address, window.location.href)
  } catch {
    return undefined
  }
}

const pageOf = ({ origin, pathname }: URL) => origin + pathname.replace(/\/(index\.html)?$/, '')

/** The route that a link to this client itself carries after "#/". */
export function ownRoute(address: URL): string | undefined {
  const isOwn = [window.location.href, settings.webAddress].some((own) => pageOf(new URL(own)) === pageOf(address))
  return isOwn && address.hash.startsWith('#/') ? address.hash.slice(1) : undefined
}

/**
 * Opens a link from outside: web addresses only, in a window that can't reach this one. A link to the
 * client itself follows its route. Says whether something opened; the browser may block a window.
 */
export function openLink(address: string): boolean {
  const target = address ? parse(address) : undefined
  if (!target || !/^https?:$/.test(target.protocol)) return false
  const route = ownRoute(target)
  if (route) {
    void router.push(route)
    return true
  }
  if (isPhoneShell) {
    openOwnLink(target.href)
    return true
  }
  // With "noopener" every window looks blocked, so it opens empty and loses its opener by hand.
  const opened = window.open('', '_blank')
  if (!opened) return false
  opened.opener = null
  opened.location.href = target.href
  return true
}

/** Opens a link that the client makes from its settings, whatever its scheme, such as that of a phone's store. */
export function openOwnLink(address: string) {
  window.open(address, '_blank', 'noopener')
}

/** Shows or saves a file; the server's answer decides which. */
export const $downloadFile = { download: openLink }
