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

/**
 * Adds "https://" to a link such as "www.example.com". Other links without a protocol stay unchanged, because they may lead
 * to a page of this app.
 */
export const addProtocolToWwwLink = (link: string) => link.trim().replace(/^www\./i, 'https://$&')
