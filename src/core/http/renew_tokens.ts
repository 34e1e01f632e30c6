import { watch } from 'vue'
import { logError } from '../reporting/log_error'
import { dispatch, getter, sharedSession } from '../state'
import { toUrlEncodedForm } from './request'
import { getErrorResponse, RequestError } from './request_error'
import { sendOnce } from './send_once'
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

let currentRenewal: Promise<void> | undefined

/**
 * Call this when the server has rejected the access token. Renews the tokens, or ends the session if it can't be renewed.
 * Requests that fail at the same time share one renewal.
 */
export async function renewSession(rejectedToken: string) {
  const hasNewToken = getter('common/access_token') !== rejectedToken
  if (hasNewToken) return
  const isPartnerSession = Boolean(getter('common/webservice_token'))
  const canBeRenewed = !isPartnerSession && Boolean(getter('common/refresh_token'))
  if (!canBeRenewed) {
    sessionCallbacks?.endSession()
    return
  }
  currentRenewal ??= Promise.race([
    // Continue as soon as there is a new token. The lock is only released a second later.
    waitForTokenChange(),
    withLockAcrossTabs((hasLock) => renewTokens(rejectedToken, hasLock)),
  ]).finally(() => {
    currentRenewal = undefined
  })
  await currentRenewal
}

/** Resolves when this tab or another one has renewed the tokens or ended the session. */
const waitForTokenChange = () =>
  new Promise<void>((resolve) => {
    watch(
      () => getter('common/access_token'),
      () => resolve(),
      { flush: 'sync', once: true },
    )
  })

/**
 * Gets new tokens from the server, unless another tab has just done that. Throws if the tokens can't be renewed. If
 * `hasLock` is false, another tab may be renewing the tokens at the same time.
 */
async function renewTokens(rejectedToken: string, hasLock: boolean) {
  if (loadLatestToken() !== rejectedToken) return
  try {
    const tokens = await requestTokens()
    // Meanwhile, the user may have signed out, or another user may have signed in.
    if (loadLatestToken() === rejectedToken) storeTokens(tokens)
  } catch (error) {
    logError(error)
    // Without a response, the connection is interrupted. Keep the session, so that a user in the middle of a test isn't
    // signed out.
    const isRefreshTokenRejected = getErrorResponse(error) !== undefined
    if (!isRefreshTokenRejected) throw error
    // Another tab may have used the refresh token just before this tab. So wait 3 seconds for the other tab's new tokens.
    // `renewSession` doesn't wait any longer when they arrive.
    if (!hasLock) await new Promise((resolve) => setTimeout(resolve, 3000))
    if (loadLatestToken() !== rejectedToken) return
    sessionCallbacks?.endSession()
    throw error
  }
}

/** Loads the changes of other tabs, then returns the session's access token. */
function loadLatestToken() {
  sharedSession.loadChangesOfOtherTabs()
  return getter('common/access_token')
}

// --- The request ---

const tokenPath = '/o/token/'

async function requestTokens() {
  const body = toUrlEncodedForm({ grant_type: 'refresh_token', refresh_token: getter('common/refresh_token') })
  return (await sendOnce<TokenResponse>({ method: 'POST', path: tokenPath, body })).data
}

function storeTokens(tokens: TokenResponse) {
  if (!tokens.access_token) throw new RequestError('POST', tokenPath)
  const { access_token, refresh_token, user_firebase_token } = tokens
  // If the response contains no Firebase token, keep the old one: the Firebase session continues, and needs the token
  // after a page reload.
  const firebaseToken = user_firebase_token || getter('common/user_firebase_token')
  dispatch('common/SET_ACCESS_TOKEN', [access_token, refresh_token, firebaseToken])
  if (user_firebase_token) sessionCallbacks?.signInToRealtimeService(user_firebase_token)
}
