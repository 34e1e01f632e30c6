import { serveStatic } from '@hono/node-server/serve-static'
import { extname } from 'node:path'
import { fileURLToPath } from 'node:url'

/** MIME types that are missing in Hono's `serveStatic`. */
const additionalMimeTypes: Record<string, string> = {
  '.m3u8': 'application/vnd.apple.mpegurl',
  '.vtt': 'text/vtt; charset=utf-8',
  '.docx': 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  '.xlsx': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  '.pptx': 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
}

/** Serves the files of a folder. Supports the range requests of media players. */
export const serveFolder = (folder: string) =>
  serveStatic({
    root: folder,
    onFound(path, context) {
      const mimeType = additionalMimeTypes[extname(path)]
      if (mimeType) context.header('content-type', mimeType)
      // The names of files in `/assets/` contain a hash, so these files never change.
      context.header(
        'cache-control',
        context.req.path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
      )
    },
    rewriteRequestPath: (path) => path.replace(/^\/media\//, '/'),
  })

export const serveMediaFiles = serveFolder(fileURLToPath(new URL('./assets', import.meta.url)))
