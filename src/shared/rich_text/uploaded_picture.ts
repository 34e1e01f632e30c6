import { settings } from '@/core/settings'

/**
 * The address of an uploaded picture without its old signature; none for any other address. The author wrote it, and
 * the reader's session would sign it: "folder/../secret" leads out of the folder, and "%2f" may be a slash to the server.
 */
export function uploadedPicture(address: string, folder: string, hosts = settings.pictureHosts): string | undefined {
  const { protocol, hostname, origin, pathname } = new URL(address, window.location.href)
  const isKeptThere = /^https?:$/.test(protocol) && (!hosts || hosts.split(',').includes(hostname))
  return isKeptThere && pathname.includes(`/${folder}/`) && !/%(2f|5c)/i.test(pathname) ? origin + pathname : undefined
}
