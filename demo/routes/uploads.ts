import { type Context, Hono } from 'hono'
import { randomUUID } from 'node:crypto'
import { createHttpError, getRequestBody, getSignedInUser } from '../http'
import type { DemoState } from '../state'

interface Upload {
  folder: string
  /** The cloud storage requires this token for the upload. */
  uploadToken: string
  /** The uploaded file. `undefined` until the upload has finished. */
  file?: Blob
}

const storageUrl = '/media/uploads'
const fileUrl = `${storageUrl}/*` as const

const getFileName = ({ req }: Context) => decodeURIComponent(req.path.split('/').pop()!)

/** Returns a signed URL that is valid for one hour. */
const signUrl = (url: string) => `${url}${url.includes('?') ? '&' : '?'}until=${Date.now() + 3_600_000}`

/** Routes for file uploads. Simulates the API and two types of cloud storage (Azure and AWS). */
export function createUploadRoutes(state: DemoState): Hono {
  const uploads = new Map<string, Upload>()

  function storeFile(name: string, uploadToken: string | undefined, file: Blob) {
    const upload = uploads.get(name)
    if (!upload || upload.uploadToken !== uploadToken)
      throw createHttpError(403, { detail: 'The upload token is invalid.' })
    upload.file = file
  }

  return (
    new Hono()
      .post('/api/files/policy/', (context) => {
        getSignedInUser(context)
        const { filename, file_directory = 'files' } = getRequestBody(context)
        if (!filename) throw createHttpError(400, { filename: ['Required.'] })
        const uploadToken = randomUUID()
        const name = `${uploadToken.slice(0, 8)}-${filename}`
        const folder = file_directory.replace(/\/$/, '')
        uploads.set(name, { folder, uploadToken })
        return context.json({
          file_id: name,
          filename: name,
          ...(state.switches.bucketStorage
            ? {
                origin: 'aws',
                file_bucket_path: `${folder}/`,
                key: 'academy',
                policy: btoa(name),
                signature: uploadToken,
              }
            : {
                origin: 'azure',
                base_url: new URL(`${storageUrl}/${folder}`, context.req.url).href,
                sas_token: `sig=${uploadToken}`,
              }),
        })
      })

      .put(fileUrl, async (context) => {
        if (context.req.header('x-ms-blob-type') !== 'BlockBlob') throw createHttpError(400)
        storeFile(getFileName(context), context.req.query('sig'), await context.req.blob())
        return context.body(null, 201)
      })

      .post('/academy/bucket/', (context) => {
        const {
          filename = '',
          Signature,
          file,
        } = getRequestBody<{ filename: string; Signature: string; file: File }>(context)
        if (!file) throw createHttpError(400)
        storeFile(filename, Signature, file)
        return context.body(null, 204)
      })

      // The storage bucket contains no files of its own, so redirect to the images of the demo server.
      .get('/academy/bucket/media/users/:id/images/50x50.jpg', (context) =>
        context.redirect(`/media/avatars/${context.req.param('id')}.webp`),
      )
      .get('/academy/bucket/:path{.+}', (context) => context.redirect(`/media/${context.req.param('path')}`))

      .post('/api/files/complete/', (context) => {
        getSignedInUser(context)
        const { file = '', fileSize } = getRequestBody(context)
        const upload = uploads.get(file)
        if (String(upload?.file?.size) !== fileSize)
          throw createHttpError(400, { detail: 'The file hasn’t been uploaded completely.' })
        const url = `${storageUrl}/${upload!.folder}/${encodeURIComponent(file)}`
        return context.json({ fileUrl: url, fileUrlSigned: signUrl(url) })
      })

      .get(fileUrl, async (context) => {
        const file = uploads.get(getFileName(context))?.file
        if (!file) throw createHttpError(404)
        if (Number(context.req.query('until')) < Date.now())
          throw createHttpError(403, { detail: 'The signed URL has expired.' })
        return context.body(await file.arrayBuffer(), 200, { 'content-type': file.type || 'application/octet-stream' })
      })

      .post('/utils/presigned_url/', (context) => {
        getSignedInUser(context)
        const { file_url = '' } = getRequestBody(context)
        return context.json({ file_url: signUrl(file_url) })
      })
  )
}
