/** People type the address of a page without its "https://"; a path or a route is one of ours. */
export function outsideAddress(typed: string | null | undefined): string {
  const address = typed?.trim() ?? ''
  return !address || /^([a-z][a-z\d+.-]*:\/)?[/#]/i.test(address) ? address : `https://${address}`
}
