import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'

/** Simulates the third-party captcha service. */
export function createCaptchaService() {
  const tokens = new Set<string>()
  return {
    captcha: {
      /** Whether a token is valid. Each token works once. */
      isValidToken: (token: string | null | undefined) => tokens.delete(token ?? ''),
    },
    routes: new Hono().post('/academy/captcha/', (context) => {
      const token = randomUUID()
      tokens.add(token)
      return context.text(token)
    }),
  }
}
