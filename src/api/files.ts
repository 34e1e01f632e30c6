import { $http, form } from '@/core/http'
import { settings } from '@/core/settings'

/** A short-lived permission to write one file into the cloud storage. */
export interface UploadPolicyReply {
  file_id: string | number
  /** "azure" for block storage; anything else is a bucket that takes a form. */
  origin: string
  filename: string
  /** Block storage: the container's address and the query that opens it. */
  base_url?: string
  sas_token?: string
  /** Bucket: where the file goes, and the signed policy. */
  file_bucket_path?: string
  key?: string
  policy?: string
  signature?: string
}

export interface StoredFile {
  fileUrl: string
  /** The same file, to be shown right away. */
  fileUrlSigned: string
}

export const requestUpload = async (filename: string, file_directory?: string) =>
  (await $http.post<UploadPolicyReply>('/api/files/policy/', form({ filename, file_directory }))).data

/** Goes straight to the storage: the addresses are absolute, so nothing of the session travels along. */
export function writeToStorage(file: File, policy: UploadPolicyReply) {
  const { filename, base_url = '', sas_token = '' } = policy
  const type = file.type || 'application/octet-stream'
  if (policy.origin === 'azure') {
    const address = `${base_url.replace(/\/$/, '')}/${encodeURIComponent(filename)}?${sas_token.replace(/^\?/, '')}`
    return $http.put(address, file, { headers: { 'x-ms-blob-type': 'BlockBlob', 'content-type': type } })
  }
  const body = new FormData()
  body.append('key', `${policy.file_bucket_path ?? ''}${filename}`)
  body.append('acl', 'private')
  body.append('Content-Type', type)
  body.append('AWSAccessKeyId', policy.key ?? '')
  body.append('Policy', policy.policy ?? '')
  body.append('filename', filename)
  body.append('Signature', policy.signature ?? '')
  // The storage ignores whatever follows the file.
  body.append('file', file)
  return $http.post(new URL(settings.uploadAddress, location.href).href, body)
}

export const completeUpload = async (file: File, { file_id }: UploadPolicyReply) =>
  (await $http.post<StoredFile>('/api/files/complete/', form({ uploaded: true, fileSize: file.size, file: file_id }))).data

/** An address under which a stored file can be shown for a while. */
export const signAddress = async (file_url: string) => (await $http.post<{ file_url: string }>('/utils/presigned_url/', { file_url })).data.file_url
