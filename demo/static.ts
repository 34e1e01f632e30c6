import { serveStatic } from '@hono/node-server/serve-static'
import { extname } from 'node:path'
import { fileURLToPath } from 'node:url'

/** Types that the server's own table lacks. */
const moreTypes: Record<string, string> = {
  '.m3u8': 'application/vnd.apple.mpegurl',
  '.vtt': 'text/vtt; charset=utf-8',
  '.docx': 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  '.xlsx': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  '.pptx': 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
}

/** Serves a folder, in parts where a player asks for them. */
export const files = (root: string) => serveStatic({
  root,
  onFound(path, context) {
    const type = moreTypes[extname(path)]
    if (type) context.header('content-type', type)
    // Built files carry their content's mark in their name; all others may change at the next start.
    context.header('cache-control', context.req.path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache')
  },
  rewriteRequestPath: (path) => path.replace(/^\/media\//, '/'),
})

export const media = files(fileURLToPath(new URL('./assets', import.meta.url)))
