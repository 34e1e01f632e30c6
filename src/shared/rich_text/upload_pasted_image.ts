import { readSignedFileUrl } from '@/api/files'
import { t } from '@/texts'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify, showNotification } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { acceptedFileTypes } from '../uploader/accepted_file_types'
import { uploadFile } from '../uploader/upload_file'

/** Uploads an image that the user has pasted. Returns its URL, or `undefined` if the upload has failed. */
export async function uploadPastedImage(image: File, directory: string) {
  const { accept, names } = acceptedFileTypes.images!
  if (!accept.split(',').includes(image.type)) {
    showNotification('negative', t('file_type_refused', { types: names }))
    return undefined
  }
  try {
    return await withLoadingOverlay(async () => {
      // Pasted screenshots all have the same file name, so create a unique name.
      const { fileUrl } = await uploadFile(image, { filename: `pasted_${Date.now()}`, directory })
      return readSignedFileUrl(fileUrl)
    })
  } catch (error) {
    // `attempt` isn't used here, because it would hide this message when the next pasted image is uploaded.
    logError(error)
    notify('negative', 'an_unexpected_error_has_occurred_try_again')
    return undefined
  }
}
