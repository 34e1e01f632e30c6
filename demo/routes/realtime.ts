import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'

// The realtime database. A new connection first receives all documents that the user may read, and then every change.

type RealtimeDocument = Record<string, unknown>

/**
 * Paths of the documents that users may read and write. ":me" is the user's id. Parameters such as
 * ":id" match any value.
 */
const allowedPaths = {
  read: [
    'notifications/:me',
    'timeline/:document',
    'ranking/:document',
    'webcast/:id',
    'live_class/:id',
    'webcast_chat/:webinar/public/:id',
  ],
  write: [
    'webcast_user_online/:me',
    'webcast_user_status/:event/:me/:id',
    'live_class_user_online/:me',
    'live_class_user_status/:event/:me/:id',
  ],
}

function isAllowed(action: keyof typeof allowedPaths, path: string, userId: string) {
  const segments = path.split('/')
  return allowedPaths[action].some((allowedPath) => {
    const allowedSegments = allowedPath.split('/')
    return (
      allowedSegments.length === segments.length &&
      allowedSegments.every((allowedSegment, index) => {
        if (allowedSegment === ':me') return segments[index] === userId
        return allowedSegment.startsWith(':') ? segments[index] !== '' : segments[index] === allowedSegment
      })
    )
  })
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
      // The client doesn't know the server's time, so it sends placeholders. Replace them with the current time.
      const now = new Date().toISOString()
      const isTimePlaceholder = (value: unknown) => Boolean((value as { serverTime?: true } | null)?.serverTime)
      const document = Object.fromEntries(
        Object.entries(fields).map(([name, value]) => [name, isTimePlaceholder(value) ? now : value]),
      )
      realtime[isNew ? 'push' : 'set'](path, document)
      return context.body(null, 204)
    })

  return { realtime, routes }
}

export type RealtimeDatabase = ReturnType<typeof createRealtimeService>['realtime']
