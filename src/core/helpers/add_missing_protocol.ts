/** "https://example.com", "https:/example.com" */
const urlWithProtocol = /^[a-z][a-z\d+.-]*:\/[/#]/i
/** "/news", "//example.com", "#/news" */
const pathOrHash = /^[/#]/

/**
 * Adds "https://" to a URL that was typed without a protocol. Paths and hashes stay unchanged,
 * because they are pages of this app.
 */
export function addMissingProtocol(typedUrl: string | null | undefined): string {
  const url = typedUrl?.trim() ?? ''
  const isComplete = url === '' || urlWithProtocol.test(url) || pathOrHash.test(url)
  return isComplete ? url : `https://${url}`
}
