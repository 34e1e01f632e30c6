import { nextTick } from 'vue'
import { readWelcomeBanners } from '@/api/banners'
import { readUserData } from '@/api/session'
import type { TokenResponse } from '@/core/http'
import { notify } from '@/core/notify'
import { isPhoneShell } from '@/core/phone'
import { realtime } from '@/core/realtime'
import { logFailure } from '@/core/reporting/log_failure'
import { router } from '@/core/router'
import { dispatch, forgetLastUser, getter, sharedSession } from '@/core/state'
import { userValues } from '@/core/state/modules/common'
import { configurationSettled } from './configuration'
import { landingRoute } from './landing'

/**
 * Without a token nobody may stay signed in there: presence would be written under the last user's name.
 * Nobody waits for it: behind a firewall the service answers late or never, and only live extras need it.
 */
export const signInToRealtime = (token: string) => void (token ? realtime.signIn(token) : realtime.signOut()).catch(logFailure)

interface Circumstances {
  /** Whoever still has everybody's first password has to choose another. */
  typedPassword?: string
  /** Of the programme partner that has sent the user: while it is kept, a refused request ends the session. */
  partnerCode?: string
  /** The account has just been made: banners welcome the user, and no earlier link decides where to start. */
  isNew?: boolean
}

/**
 * Turns tokens into a working session and leads to the landing page, whichever way they were obtained.
 * It goes on when the screen that called it has gone. Without the user record there is no session: the user is told.
 */
export async function completeSignIn(tokens: TokenResponse, { typedPassword = '', partnerCode = '', isNew = false }: Circumstances = {}) {
  const tellFailure = () => notify('negative', 'an_unexpected_error_has_occurred_try_again')
  if (!tokens?.access_token) return tellFailure()
  const [banners, user] = await Promise.all([
    isNew ? readWelcomeBanners(tokens.access_token).catch(logFailure) : undefined,
    readUserData(tokens.access_token).catch(logFailure),
    // The landing page depends on the configuration, and what a visitor is told comes too late for a learner.
    configurationSettled(),
  ])
  if (!user?.id) return tellFailure()
  // All at once: other tabs must never see the tokens of one user beside the record of another.
  forgetLastUser()
  dispatch('common/SET_ACCESS_TOKEN', [tokens.access_token, tokens.refresh_token, tokens.user_firebase_token])
  dispatch('common/SET_WEBSERVICE_TOKEN', [partnerCode])
  dispatch('common/SET_DATE_REQUEST_USER_DATA', [''])
  if (banners) dispatch('welcome_banner/SET_WELCOME_BANNER', [banners])
  dispatch('common/SET_USER_DATA', userValues(user))
  sharedSession.release()
  signInToRealtime(tokens.user_firebase_token)
  const { default_password } = getter('params/register')
  dispatch('common/SET_USER_CHANGE_PASSWORD', [Boolean(default_password) && default_password === typedPassword])
  await (isNew ? landFirst() : land())
  await nextTick()
}

/** In the phone app a new user begins with the contents. */
function landFirst() {
  dispatch('redirect/SET_REDIRECT', [''])
  return router.replace(landingRoute({}, { skipsHome: isPhoneShell }))
}

async function land() {
  const { name, params } = router.currentRoute.value
  if (name === 'portfolio_course') {
    // The page that an earlier link asked for is forgotten over it.
    dispatch('redirect/SET_REDIRECT', [''])
    return router.replace({ name: 'course', params: { id: params.id } })
  }
  // A `token` in the query would end the session that has just begun.
  const { token: _token, ...query } = getter('common/redirect_url')
  return router.replace(landingRoute(query))
}
