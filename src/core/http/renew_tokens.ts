import { watch } from 'vue'
import { logError } from '../reporting/log_error'
import { dispatch, getter, sharedSession } from '../state'
import { getErrorResponse, RequestError } from './request_error'
import { sendOnce, toUrlEncodedForm } from './send_once'
import { withLockAcrossTabs } from './tab_lock'

// Renews the session's tokens when the access token has expired. All tabs share the session, and a refresh token can only
// be used once. So only one tab sends the request, and the others wait for its new tokens.

export interface TokenResponse {
  access_token: string
  refresh_token: string
  user_firebase_token: string
}

interface SessionCallbacks {
  /** Clears the session and opens the sign-in page. */
  endSession: () => void
  signInToRealtimeService: (token: string) => void
}

let sessionCallbacks: SessionCallbacks | undefined

/** Sets the functions that are needed from `src/session`, because files in `core` don't import from `src/session`. */
export function setSessionCallbacks(callbacks: SessionCallbacks) {
  sessionCallbacks = callbacks
}

const tokenPath = '/o/token/'

async function requestNewTokens() {
  const body = toUrlEncodedForm({ grant_type: 'refresh_token', refresh_token: getter('common/refresh_token') })
  return (await sendOnce<TokenResponse>({ method: 'POST', path: tokenPath, body })).data
}

function storeTokens(tokens: TokenResponse) {
  if (!tokens?.access_token) throw new RequestError('POST', tokenPath)
  const { access_token, refresh_token, user_firebase_token } = tokens
  // If the response contains no Firebase token, keep the old one: the Firebase session continues, and needs the token
  // after a page reload.
  const firebaseToken = user_firebase_token || getter('common/user_firebase_token')
  dispatch('common/SET_ACCESS_TOKEN', [access_token, refresh_token, firebaseToken])
  if (user_firebase_token) sessionCallbacks?.signInToRealtimeService(user_firebase_token)
}

/** Returns `false` if another tab has renewed the tokens, or if the session has ended. */
function isCurrentToken(token: string) {
  sharedSession.loadChangesOfOtherTabs()
  return getter('common/access_token') === token
}

/** Waits up to 3 seconds for the response to another tab's request. */
async function waitForTokensOfOtherTab(rejectedToken: string) {
  for (let attempt = 0; attempt < 10 && isCurrentToken(rejectedToken); attempt++)
    await new Promise((resolve) => setTimeout(resolve, 300))
}

/**
 * Throws if the session has ended or if the tokens can't be renewed now. If `hasLock` is false, another tab may be
 * renewing the tokens at the same time.
 */
async function renewTokens(rejectedToken: string, hasLock: boolean) {
  if (!isCurrentToken(rejectedToken)) return
  try {
    const tokens = await requestNewTokens()
    if (isCurrentToken(rejectedToken)) storeTokens(tokens)
  } catch (error) {
    logError(error)
    // Without a response, the connection is interrupted. Keep the session, so that a user in the middle of a test isn't
    // signed out.
    if (!getErrorResponse(error)) throw error
    // Another tab may have used the refresh token just before this tab.
    if (!hasLock) await waitForTokensOfOtherTab(rejectedToken)
    if (!isCurrentToken(rejectedToken)) return
    sessionCallbacks?.endSession()
    throw error
  }
}

/** Resolves when the access token changes in this tab, also if another tab has renewed it. */
function waitForNewToken() {
  let stopWatching = () => {}
  const promise = new Promise<void>((resolve) => {
    stopWatching = watch(
      () => getter('common/access_token'),
      () => resolve(),
      { flush: 'sync' },
    )
  })
  return { promise, stopWatching }
}

let currentRenewal: Promise<void> | undefined

/** Renews the tokens once for all requests of all tabs. Resolves as soon as this tab has a new token. */
function renewTokensOnce(rejectedToken: string) {
  if (currentRenewal) return currentRenewal
  const newToken = waitForNewToken()
  const renewal = withLockAcrossTabs((hasLock) => renewTokens(rejectedToken, hasLock))
  currentRenewal = Promise.race([newToken.promise, renewal]).finally(() => {
    newToken.stopWatching()
    currentRenewal = undefined
  })
  return currentRenewal
}

/** Renews the tokens, or ends the session if it can't be renewed. */
export async function renewSession(expiredToken: string) {
  const hasNewToken = getter('common/access_token') !== expiredToken
  if (hasNewToken) return
  const isPartnerSession = Boolean(getter('common/webservice_token'))
  if (isPartnerSession || !getter('common/refresh_token')) sessionCallbacks?.endSession()
  else await renewTokensOnce(expiredToken)
}
