import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { isAllowed } from './realtime_permissions'

// The realtime database. A new connection first receives all documents that the user may read, and then every change.

type RealtimeDocument = Record<string, unknown>

/** Replaces placeholders with the current time. The client sends them, because it doesn't know the server's time. */
function replaceTimePlaceholders(fields: RealtimeDocument): RealtimeDocument {
  const now = new Date().toISOString()
  const isTimePlaceholder = (value: unknown) => Boolean((value as { serverTime?: true } | null)?.serverTime)
  return Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, isTimePlaceholder(value) ? now : value]),
  )
}

interface Connection {
  userId: string
  send: (message: object) => void
}

/** Creates a realtime database in memory, and the routes with which the client reads and writes its documents. */
export function createRealtimeService() {
  const documents = new Map<string, RealtimeDocument>()
  const userIdsByToken = new Map<string, string>()
  const connections = new Set<Connection>()

  function sendChange(path: string, document: RealtimeDocument | null) {
    for (const { userId, send } of connections)
      if (isAllowed('read', path, userId)) send({ documents: { [path]: document } })
  }

  const getUserId = (authorization = '') => userIdsByToken.get(authorization.replace('Bearer ', ''))

  const realtime = {
    /** Returns a token for the realtime database. Users get this token when they sign in. */
    createToken(userId: number | string) {
      const token = randomUUID()
      userIdsByToken.set(token, String(userId))
      return token
    },
    get: (path: string) => documents.get(path),
    /** Returns all documents of a collection in the order in which they were added. */
    list: (collection: string) =>
      [...documents]
        .filter(([path]) => path.slice(0, path.lastIndexOf('/')) === collection)
        .map(([, document]) => document),
    set(path: string, document: RealtimeDocument) {
      documents.set(path, document)
      sendChange(path, document)
    },
    /** Adds a document with a new id to a collection. */
    push: (collection: string, document: RealtimeDocument) => realtime.set(`${collection}/${randomUUID()}`, document),
    remove(path: string) {
      documents.delete(path)
      sendChange(path, null)
    },
  }

  const routes = new Hono()
    .get('/academy/realtime/', (context) => {
      const userId = getUserId(context.req.header('authorization'))
      if (!userId) return context.body(null, 401)
      let connection: Connection
      const messages = new ReadableStream<Uint8Array>({
        start(controller) {
          connection = {
            userId,
            send: (message) => controller.enqueue(new TextEncoder().encode(`${JSON.stringify(message)}\n`)),
          }
          connections.add(connection)
          connection.send({
            userId,
            documents: Object.fromEntries([...documents].filter(([path]) => isAllowed('read', path, userId))),
          })
        },
        cancel: () => void connections.delete(connection),
      })
      return context.body(messages, 200, { 'content-type': 'application/x-ndjson', 'cache-control': 'no-store' })
    })
    .post('/academy/realtime/', async (context) => {
      const userId = getUserId(context.req.header('authorization'))
      if (!userId) return context.body(null, 401)
      const { path, fields, isNew } = await context.req.json<{
        path: string
        fields: RealtimeDocument
        isNew: boolean
      }>()
      if (!isAllowed('write', isNew ? `${path}/new` : path, userId)) return context.body(null, 403)
      realtime[isNew ? 'push' : 'set'](path, replaceTimePlaceholders(fields))
      return context.body(null, 204)
    })

  return { realtime, routes }
}

export type RealtimeDatabase = ReturnType<typeof createRealtimeService>['realtime']
