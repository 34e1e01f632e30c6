import { openLink } from '@/core/helpers/open_link'
import { router } from '@/core/router'
import { settings } from '@/core/settings'

const ownOrigins = [window.location.origin, new URL(settings.webAddress).origin]

/** Follows the firm's own menu entry: an address of this client stays in the window, by its path or by the route after "#/". */
export function followCustomLink(address: string) {
  if (!URL.canParse(address)) return
  const { origin, pathname, hash } = new URL(address)
  if (ownOrigins.includes(origin) && !hash.startsWith('#/')) void router.push(pathname)
  else openLink(address)
}
