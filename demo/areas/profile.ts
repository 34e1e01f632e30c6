import { Hono } from 'hono'
import { fields, refuse, signedIn } from '../http'
import { isAcceptable } from '../passwords'
import type { Academy } from '../state'

/** The learner's own figures and password. */
export const profile = (academy: Academy) => new Hono()
  .get('/zandrel_profile/my_profile/user_score/', (context) => context.json({ score: signedIn(context).score ?? 0 }))
  .get('/zandrel_profile/my_profile/user_statistics/', (context) => context.json({ score: signedIn(context).score ?? 0 }))
  .post('/zandrel_profile/my_profile/change_user_password/', (context) => {
    const learner = signedIn(context)
    const { current_password, new_password = '', confirm_password } = fields(context)
    const isGood = isAcceptable(new_password, academy.registration) && new_password === confirm_password
    if (current_password !== learner.password || !isGood) throw refuse(400, { detail: 'Wrong, weak or different passwords.' })
    learner.password = new_password
    return context.json({})
  })
