/** A web page's whole address, for frames; empty for anything but http and https. */
export function pageAddress(address: string | null | undefined): string {
  if (!address || !URL.canParse(address, window.location.href)) return ''
  const { protocol, href } = new URL(address, window.location.href)
  return /^https?:$/.test(protocol) ? href : ''
}
