import { shallowRef } from 'vue'
import { logError } from '../reporting/log_error'
import { router } from '../router'
import { getter } from '../state'
import { isServiceAvailable, isServiceLoaded, loadService } from './load_service'
import type { RealtimeService } from './service'
import { createTaskQueue } from './task_queue'

// The user's session at the service for live data, such as chats: Firebase or, in demo builds, the demo server.
// It starts with a sign-in, or when a page needs live data after a reload (`getSession`). It ends with the sign-out.

interface RealtimeSession {
  userId: string
  service: RealtimeService
}

/** The current session, or `undefined` if no user is signed in to the service. */
export const session = shallowRef<RealtimeSession>()

// --- Signing in and out ---

/**
 * Runs sign-ins and sign-outs one after another. Otherwise a slow sign-in could finish after the sign-out that followed
 * it.
 */
const sessionChanges = createTaskQueue()

function startSession(service: RealtimeService, userId: string) {
  // If the same user gets a new token, the current subscriptions continue.
  const isSameUser = session.value?.userId === userId
  if (!isSameUser) session.value = { userId, service }
}

/**
 * Signs in to the service. If that fails, the previous user is signed out, so that nothing is written in that user's
 * name.
 */
export const signIn = (token: string) =>
  sessionChanges.add(async () => {
    if (!isServiceAvailable) return
    const service = await loadService()
    try {
      startSession(service, await service.signIn(token))
    } catch (error) {
      session.value = undefined
      await service.signOut()
      throw error
    }
  })

/**
 * Signs out as soon as `pendingWrites` are done. Call this before the tokens are removed from the store: the token shows
 * whether there is a session to end.
 */
export function signOut(pendingWrites: Promise<void>) {
  const hasSavedSession = isServiceAvailable && Boolean(getter('common/user_firebase_token'))
  return sessionChanges.add(async () => {
    await pendingWrites
    session.value = undefined
    // After a page reload, the service may not be loaded yet. It still has to end the session that it has saved.
    if (!hasSavedSession && !isServiceLoaded()) return
    const service = await loadService()
    await service.signOut()
  })
}

// --- Resuming the session of an earlier visit ---

/** Whether a component has asked for the session, so that it's worth resuming. */
let isSessionNeeded = false
/** Whether the queue contains an attempt to resume the session. Components that need the session share this attempt. */
let isResuming = false

/** Returns the session, after pending sign-ins have ended. If there is none yet, tries to resume it first. */
export function getSession() {
  isSessionNeeded = true
  resumeSession()
  // Don't use `await` before this line: a sign-out could be added first. It waits for pending writes, which wait for the session.
  return sessionChanges.add(async () => session.value)
}

/** Continues the session of an earlier visit, or retries a failed sign-in. Does nothing if there is a session. */
function resumeSession() {
  const token = getter('common/user_firebase_token')
  if (!isSessionNeeded || !isServiceAvailable || !token || session.value || isResuming) return
  isResuming = true
  void sessionChanges.add(async () => {
    try {
      // A sign-in may have finished while this task was waiting in the queue.
      if (session.value) return
      const service = await loadService()
      startSession(service, await service.resume(token))
    } catch (error) {
      logError(error)
    } finally {
      isResuming = false
    }
  })
}

// If the service wasn't available, retry after each navigation. The notification bell needs this: it stays mounted on all
// pages, so it subscribes only once. Also retry after the back button: Safari cancels the sign-in when the user opens another
// website.
router.afterEach(resumeSession)
window.addEventListener('pageshow', resumeSession)
