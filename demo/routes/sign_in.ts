/*
 * Starts sessions for users who send a password or a token. The routes select the kind of sign-in,
 * and a successful one replies with the result of `state.startSession`. Failed password sign-ins
 * raise `state.failedSignIns`, one counter for all users, which decides when the captcha is needed
 * and returns to 0 after a success.
 */
import { type Context, Hono } from 'hono'
import type { DemoUser } from '../data/users'
import { createHttpError, getRequestBody, getSignedInUser } from '../http'
import type { DemoState } from '../state'

/** Number of failed sign-ins before the captcha is required. */
const attemptsWithoutCaptcha = 3

const hasUsername = (user: DemoUser, name: string) => user.username === name
/**
 * Only the digits of the entered name are compared with the document, so "123.456-7" finds the
 * document "1234567".
 */
const hasUsernameOrDocument = (user: DemoUser, name: string) =>
  user.username === name || user.document === name.replace(/\D/g, '')

/** The sign-in with a password, a refresh token or a link. */
export function createSignInRoutes(state: DemoState): Hono {
  function signInWithPassword(context: Context, hasName: (user: DemoUser, name: string) => boolean) {
    const { username = '', password, google_token } = getRequestBody(context)
    // After three failures the counter is 3, so the fourth attempt is the first that needs a
    // captcha.
    const needsCaptcha = state.loginSettings.use_recaptcha && state.failedSignIns >= attemptsWithoutCaptcha
    const isCaptchaSolved = !needsCaptcha || state.captcha.isValidToken(google_token)
    const user = Object.values(state.users).find((user) => hasName(user, username) && user.password === password)
    // An unsolved captcha counts as a failure even if the password is right. The counter is raised
    // before it's read, so the reply includes the current failure.
    if (!user || !isCaptchaSolved)
      throw createHttpError(401, { error: 'invalid_grant', qty_login_attempts: ++state.failedSignIns })
    state.failedSignIns = 0
    return context.json(state.startSession(user))
  }

  function signInWithToken(context: Context, token = '') {
    // Handles refresh tokens as well as `/webservices/check_user_token/`. A failure here doesn't
    // raise the counter that leads to the captcha.
    const user = state.redeemToken(token)
    if (!user) throw createHttpError(401, { error: 'invalid_grant' })
    return context.json(state.startSession(user))
  }

  /** Responds with 401 if the request doesn't contain the id and secret of the client. */
  const requireClientCredentials = (context: Context) => {
    if (context.get('sender') !== 'client') throw createHttpError(401, { error: 'invalid_client' })
  }

  return new Hono()
    .post('/o/token/', (context) => {
      // Runs before the password is checked, so a request without client credentials can't raise
      // the counter.
      requireClientCredentials(context)
      const { grant_type, refresh_token } = getRequestBody(context)
      if (grant_type === 'password') return signInWithPassword(context, hasUsername)
      if (grant_type === 'refresh_token') return signInWithToken(context, refresh_token)
      throw createHttpError(400, { error: 'unsupported_grant_type' })
    })
    .post('/zandrel_login/alternative_login/', (context) => {
      requireClientCredentials(context)
      return signInWithPassword(context, hasUsernameOrDocument)
    })
    .get('/accounts/reload_user_tokens/', (context) => context.json(state.startSession(getSignedInUser(context))))
    .post('/webservices/check_user_token/', (context) => signInWithToken(context, getRequestBody(context).token))
}
