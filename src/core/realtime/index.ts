import { shallowRef, watch } from 'vue'
import { logFailure } from '../reporting/log_failure'
import { router } from '../router'
import { settings } from '../settings'
import { getter } from '../state'
import type { Fields, Order, RealtimeService, Stop } from './service'

export { serverTime } from './service'

/** A deployment without the service's settings has no live documents. */
const form = settings.realtimeKey ? () => import('./firebase') : __ACADEMY__ ? () => import('./academy') : undefined

interface Session {
  userId: string
  service: RealtimeService
}

const session = shallowRef<Session>()

/** Who has never signed in doesn't even load its code. */
let service: Promise<RealtimeService> | undefined

async function open() {
  try {
    const { connect } = await form!()
    return await connect()
  } catch (error) {
    service = undefined
    throw error
  }
}

const connected = () => (service ??= open())

/** The same user again, as after each new token, leaves the running watches alone. */
function follow(service: RealtimeService, userId: string) {
  if (session.value?.userId !== userId) session.value = { userId, service }
}

let last: Promise<unknown> = Promise.resolve()

/** A slow sign-in must not land after the sign-out that followed it. */
function inTurn(work: () => Promise<void>) {
  const turn = last.then(work)
  last = turn.catch(() => {})
  return turn
}

async function resume(token: string) {
  if (session.value) return
  const service = await connected()
  follow(service, await service.resume(token))
}

let resuming: Promise<void> | undefined
let isAsked = false

/**
 * Waits for a sign-in that is under way. Where nobody is signed in, the session of an earlier visit goes on, and a
 * service that was out of reach at the sign-in is asked again.
 */
async function currentSession() {
  isAsked = true
  const token = getter('common/user_firebase_token')
  if (form && token && !session.value) resuming ??= inTurn(() => resume(token)).catch(logFailure).finally(() => { resuming = undefined })
  await last
  return session.value
}

// The bell stays from page to page, and waits for a service that was out of reach.
router.afterEach(() => { if (isAsked) void currentSession() })

/** One after another, also across pages: what was written last must stand last. */
let writes: Promise<unknown> = Promise.resolve()

/** What was written before a sign-out goes first, but a lost line doesn't hold it up for longer. */
const longestWait = 2000

async function finishWrites() {
  const written = writes
  writes = Promise.resolve()
  await Promise.race([written, new Promise((resolve) => setTimeout(resolve, longestWait))])
}

async function signOut(isStored = false) {
  session.value = undefined
  await (await (isStored ? connected() : service))?.signOut()
}

function whileSignedIn(path: string, start: (service: RealtimeService) => Stop, nobody = () => {}): Stop {
  // An id that isn't known yet leaves a gap in the path.
  if (!path.split('/').every(Boolean)) return () => {}
  void currentSession().then((found) => found ?? nobody())
  return watch(session, (now, _, onCleanup) => {
    if (now) onCleanup(start(now.service))
  }, { immediate: true, flush: 'sync' })
}

/**
 * Live documents: whoever watches one gets its whole content at once and after each change. Paths are
 * written out: "notifications/7", "webcast_chat/12/public".
 *
 * All may be called at any time. A watch begins as soon as somebody is signed in, and anew for another
 * user. It ends with the component in whose setup it was made, or when its result is called.
 */
export const realtime = {
  /** When it fails, nobody is signed in: what follows must not be written under the last user's name. */
  signIn: (token: string) => inTurn(async () => {
    if (!form) return
    const service = await connected()
    try {
      follow(service, await service.signIn(token))
    } catch (error) {
      await signOut()
      throw error
    }
  }),

  signOut: () => {
    const finished = finishWrites()
    // Right after a reload nobody has asked for the service yet, but it keeps its own session.
    const isStored = Boolean(form && getter('common/user_firebase_token'))
    return inTurn(async () => {
      await finished
      await signOut(isStored)
    })
  },

  /** A document that doesn't exist is undefined. `unavailable` is called where nobody is signed in, or the watch is refused. */
  watchDocument: <T extends object = Fields>(path: string, handler: (fields: T | undefined) => void, unavailable = () => {}) =>
    whileSignedIn(path, (service) => service.watchDocument(path, handler as (fields?: Fields) => void, unavailable), unavailable),

  /** Documents without the field that gives the order are left out. */
  watchCollection: <T extends object = Fields>(path: string, order: Order, handler: (documents: T[]) => void) =>
    whileSignedIn(path, (service) => service.watchCollection(path, order, handler as (documents: object[]) => void)),

  /** Tells at once, and at each change, whether the service can be reached. */
  watchConnection: (handler: (isConnected: boolean) => void) =>
    whileSignedIn('connection', (service) => service.watchConnection(handler)),

  /** Writes under the name of whoever is signed in at the call; nobody writes nothing. Without a connection it waits for one. */
  write(work: (service: Pick<RealtimeService, 'write' | 'add'>, userId: string) => Promise<void>) {
    const asked = currentSession()
    const turn = writes.then(async () => {
      const found = await asked
      if (found) await work(found.service, found.userId)
    })
    writes = turn.catch(() => {})
    return turn
  },
}
