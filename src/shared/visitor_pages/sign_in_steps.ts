import { attempt } from '@/core/attempt'
import { getCaptchaToken } from '@/core/captcha'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { isNativeApp } from '@/core/native_app'
import { getter } from '@/core/state'
import { signInWithPassword } from '@/session/sign_in_methods'
import { loadTenantConfiguration, waitForTenantConfiguration } from '@/session/tenant_configuration'

// The steps of a sign-in with a password, in this order.

/**
 * Waits for the tenant configuration, which contains the sign-in endpoint and the settings for cookies and captcha. If the
 * request fails, tries once more.
 */
export function waitForSignInSettings() {
  return withLoadingOverlay(async () => {
    for (let attemptNumber = 1; attemptNumber <= 2; attemptNumber++) {
      // This only sends a request if there is none yet, or if the last one has failed.
      void loadTenantConfiguration()
      await waitForTenantConfiguration()
    }
  })
}

/** Whether the cookie banner must be shown before the sign-in. OneTrust has its own cookie banner. */
export function mustShowCookieBanner() {
  const usesOneTrust = getter('params/cookies_type') === 'onetrust'
  const wasShown = getter('cookies_policy/accept_cookies') || getter('cookies_policy/policy_modal')
  return !isNativeApp && !usesOneTrust && !wasShown
}

const attemptsWithoutCaptcha = 3

/** Sends the password to the server. After some failed attempts, the server also wants a captcha. */
export async function signIn(credentials: { username: string; password: string }) {
  const worksWithoutCaptcha = !getter('params/recaptcha') || getter('params/attempts') < attemptsWithoutCaptcha
  if (worksWithoutCaptcha) return signInWithPassword(credentials)
  await attempt(
    async () => signInWithPassword({ ...credentials, google_token: await getCaptchaToken() }),
    'an_unexpected_error_has_occurred_try_again',
  )
}
