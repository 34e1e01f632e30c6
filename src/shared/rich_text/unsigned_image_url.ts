import { settings } from '@/core/settings'

/**
 * Removes the expired signature from the URL of an uploaded image, so that the server can sign the
 * URL again. Returns `undefined` for files outside of the upload folder. The author of a text could
 * enter the URL of any file, and the server would sign this URL with the reader's permissions.
 */
export function getUnsignedImageUrl(
  signedUrl: string,
  uploadFolder: string,
  /** Host names, separated by commas. If empty, any host is allowed. */
  allowedHosts = settings.pictureHosts,
): string | undefined {
  const { protocol, hostname, origin, pathname } = new URL(signedUrl, window.location.href)
  const isHttpUrl = /^https?:$/.test(protocol)
  const isAllowedHost = !allowedHosts || allowedHosts.split(',').includes(hostname)
  // `new URL()` has already resolved "folder/../secret". But the server may treat "%2f" and "%5c" as slashes too.
  const hasEncodedSlash = /%(2f|5c)/i.test(pathname)
  const isInUploadFolder = pathname.includes(`/${uploadFolder}/`) && !hasEncodedSlash

  const isUploadedImage = isHttpUrl && isAllowedHost && isInUploadFolder
  return isUploadedImage ? origin + pathname : undefined
}
