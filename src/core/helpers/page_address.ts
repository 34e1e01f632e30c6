import { parseAddress } from './parse_address'

/** A web page's whole address, for frames; empty for anything but http and https. */
export function pageAddress(address: string | null | undefined): string {
  const page = address ? parseAddress(address, window.location.href) : undefined
  return page && /^https?:$/.test(page.protocol) ? page.href : ''
}
