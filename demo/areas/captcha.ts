import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'

/** Stands in for the outside service that tells people from programs. */
export function createCaptcha() {
  const tokens = new Set<string>()
  return {
    captcha: {
      /** A token proves one request only. */
      accepts: (token: string | null | undefined) => tokens.delete(token ?? ''),
    },
    routes: new Hono().post('/academy/captcha/', (context) => {
      const token = randomUUID()
      tokens.add(token)
      return context.text(token)
    }),
  }
}
