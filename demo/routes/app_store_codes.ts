import { Hono } from 'hono'
import { randomUUID } from 'node:crypto'
import type { DemoUser } from '../data/users'
import { createHttpError, getSignedInUser } from '../http'

/** Users redeem these codes in the app store to get the native app. */
export function createAppStoreRedemptionCodeRoutes(): Hono {
  const codesByUser = new Map<DemoUser, string[]>()
  let unusedCodeCount = 3

  return new Hono()
    .get('/admin_import/codes_app/list_user_code/', (context) =>
      context.json((codesByUser.get(getSignedInUser(context)) ?? []).map((code) => ({ code }))),
    )
    .get('/admin_import/codes_app/qty_code/', (context) => context.json({ not_used: unusedCodeCount }))
    .post('/admin_import/apple_code/', (context) => {
      const user = getSignedInUser(context)
      if (unusedCodeCount === 0) throw createHttpError(400, { detail: 'No codes are left.' })
      unusedCodeCount--
      codesByUser.set(user, [...(codesByUser.get(user) ?? []), randomUUID().slice(0, 12).toUpperCase()])
      return context.json({})
    })
}
