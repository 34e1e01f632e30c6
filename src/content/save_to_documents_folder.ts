import { attempt } from '@/core/attempt'
import { toDataUrl } from '@/core/helpers/data_url'
import { saveFileOnDevice } from '@/core/native_app'
import { notify } from '@/core/notify'
import { settings } from '@/core/settings'
import { getDownloadFileName } from './download_file_name'

/**
 * Saves a file in the phone's documents folder. The file gets the title as its name, and the extension of `originalName`,
 * which can be a URL. A notification appears when the file is saved. Until then, the user can go to another page.
 */
export const saveToDocumentsFolder = (
  title: string | null,
  originalName: string,
  readFile: () => Blob | Promise<Blob>,
) =>
  attempt(
    async () => {
      const path = `download/${settings.tenantSlug}/${getDownloadFileName(title, originalName)}`
      const isVisibleToUser = true
      await saveFileOnDevice(path, await toDataUrl(await readFile()), isVisibleToUser)
      notify('positive', 'file_download_finished', 'fal fa-download')
    },
    'file_download_failed',
    'fal fa-download',
  )
