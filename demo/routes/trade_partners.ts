import { Hono } from 'hono'
import type { PartnerAccount } from '@/api/partners'
import { tradePartners } from '../data/partners'
import { createUser } from '../data/users'
import { createHttpError, getRequestBody, requireCredentials } from '../http'
import { isStrongPassword } from '../passwords'
import type { DemoState } from '../state'
import { isFieldValueTaken } from './profile'

/**
 * Trade partners: companies whose users register with a registration number. The partner's own server, which this file
 * simulates too, checks the number.
 */
export function createTradePartnerRoutes(state: DemoState): Hono {
  const getTradePartner = (partner: string) => {
    if (!Object.hasOwn(tradePartners, partner)) throw createHttpError(404)
    return tradePartners[partner]!
  }
  const hasAccount = (registrationNumber: string) =>
    isFieldValueTaken(Object.values(state.users), 'register', registrationNumber)

  return new Hono()
    .post('/academy/trade/:partner/', (context) => {
      const { companyName, namesByRegistrationNumber } = getTradePartner(context.req.param('partner'))
      const { username = '' } = getRequestBody(context)
      if (!Object.hasOwn(namesByRegistrationNumber, username))
        throw createHttpError(404, { owner: companyName, messages: ['This number is unknown'] })
      return context.json({ first_access: !hasAccount(username), full_name: namesByRegistrationNumber[username] })
    })

    .post('/webservices/:partner{academia.+}/adicional_data/', (context) => {
      requireCredentials(context)
      const { namesByRegistrationNumber } = getTradePartner(context.req.param('partner'))
      const {
        email = '',
        full_name = '',
        register = '',
        password = '',
        password_confirmation,
      } = getRequestBody<PartnerAccount>(context)
      const isRegistered = hasAccount(register) || isFieldValueTaken(Object.values(state.users), 'email', email)
      if (!Object.hasOwn(namesByRegistrationNumber, register) || isRegistered)
        throw createHttpError(401, { detail: 'The number is unknown, or the user already has an account.' })
      const isPasswordValid =
        password === password_confirmation && isStrongPassword(password, state.registrationSettings)
      if (!email || !isPasswordValid)
        throw createHttpError(400, { detail: 'The e-mail address is missing, or the password is invalid.' })
      const user = createUser({
        id: 300 + Object.keys(state.users).length,
        username: email.toLowerCase(),
        name: full_name,
        document: '',
        password,
        companies: [state.companies.aurora],
        score: 0,
        banners: 'welcome',
        about: 'Has registered as a user of a trade partner.',
        record: { email, user_image: '', accept_terms_and_conditions: null },
      })
      user.account.register = register
      state.users[user.username] = user
      return context.json(state.startSession(user))
    })
}
