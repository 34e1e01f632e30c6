import { pageAddress } from '@/core/helpers/page_address'
import { settings } from '@/core/settings'

/**
 * Some pages only work with this one when both hosts have the label "www", or neither: the address follows
 * this page. Pages of the platform's own servers stay as they are.
 */
export function followWww(address: string | null | undefined, origin = window.location.origin, ownPages = settings.ownPages): string {
  const page = pageAddress(address)
  if (!page || (ownPages && page.includes(ownPages))) return page
  const hasWww = origin.startsWith('https://www.')
  if (hasWww && !page.startsWith('https://www.')) return page.replace('https://', 'https://www.')
  return origin.startsWith('https://') && !hasWww ? page.replace('https://www.', 'https://') : page
}

const slideHosts = __ACADEMY__ ? [...settings.slideHosts.split(','), window.location.hostname] : settings.slideHosts.split(',')

/** Of the slide-sharing site's markup only the frame's address is taken, and only when it leads to that site. */
export function slideFrame(markup: string | null | undefined, hosts = slideHosts): string {
  // What is in a template is read, but neither loaded nor run.
  const { content } = Object.assign(document.createElement('template'), { innerHTML: markup ?? '' })
  const given = content.querySelector('iframe')?.getAttribute('src') ?? ''
  const page = pageAddress(given.trim().replace(/^(http:)?\/\//i, 'https://'))
  if (!page) return ''
  const { hostname } = new URL(page)
  return hosts.some((host) => hostname === host || hostname.endsWith(`.${host}`)) ? page : ''
}
