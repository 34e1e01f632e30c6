import { settings } from '../settings'

/**
 * Asks the visitor to show that they are a person, anew at each call, and gives the token that proves it.
 * A challenge that the visitor leaves never settles: nothing is to be sent then.
 */
export async function captcha(): Promise<string> {
  if (settings.captchaKey) return (await import('./recaptcha')).challenge()
  if (__ACADEMY__) return (await import('./academy')).challenge()
  throw new Error('No captcha service is set')
}
