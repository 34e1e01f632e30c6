import { completeUpload, requestUpload, type StoredFile, writeToStorage } from '@/api/files'
import { withOverlay } from '@/core/overlay'

interface Options {
  /** Stores the file under this name, with the extension it has. */
  filename?: string
  directory?: string
}

/** Stores a file: the server permits it, the storage takes it, the server is told. Fails with the first step that fails. */
export async function uploadFile(file: File, { filename, directory }: Options = {}): Promise<StoredFile> {
  const name = filename ? `${filename}.${file.name.split('.').pop()}` : file.name
  const policy = await withOverlay(() => requestUpload(name, directory))
  await writeToStorage(file, policy)
  return completeUpload(file, policy)
}
