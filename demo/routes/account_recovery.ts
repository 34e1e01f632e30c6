import { Hono } from 'hono'
import { randomInt, randomUUID } from 'node:crypto'
import {
  createSmsCodeMessage,
  partnerFullNamesByUsername,
  passwordResetEmailsByLanguageId,
  phoneNumbersByUsername,
} from '../data/account_recovery'
import { languageIds } from '../data/platform'
import { createUserProfile } from '../data/user_profiles'
import type { DemoUser } from '../data/users'
import { createHttpError, getRequestBody, requireCredentials } from '../http'
import { createToken } from '../sessions'
import type { DemoState } from '../state'

const removeNonDigits = (text: string) => text.replace(/\D/g, '')

/** Routes for password resets, and for partner users who request an account. */
export function createAccountRecoveryRoutes(state: DemoState): Hono {
  const usersByResetToken = new Map<string, DemoUser>()
  const smsCodesByUserId = new Map<string, string>()

  const getUsers = () => Object.values(state.users)
  const findUserById = (id?: string) => getUsers().find(({ record }) => String(record.id) === id)

  /** Returns the URL parameters of a password reset link. The link works once. */
  function createPasswordReset(user: DemoUser) {
    const token = createToken()
    usersByResetToken.set(token, user)
    return { username: user.username, uidb64: btoa(String(user.record.id)), token }
  }

  function sendPasswordLink(user: DemoUser, origin: string, language: string, redirectTo?: string) {
    const { username, uidb64, token } = createPasswordReset(user)
    const query = redirectTo ? `?redirect_to=${encodeURIComponent(`['${redirectTo}']`)}` : ''
    state.sentMessages.push({
      to: user.record.email,
      text:
        passwordResetEmailsByLanguageId[Number(language)] ?? passwordResetEmailsByLanguageId[languageIds.portuguese]!,
      link: `${origin}/#/set-password/${[username, uidb64, token].map(encodeURIComponent).join('/')}${query}`,
    })
  }

  const createPartnerUser = (username: string, full_name: string): DemoUser => ({
    username,
    password: randomUUID(),
    document: '',
    about: 'Has come from the partner platform.',
    account: createUserProfile(username),
    record: {
      ...structuredClone(state.users.bruno.record),
      id: 100 + getUsers().length,
      full_name,
      email: `${username}@example.com`,
      user_image: '',
    },
  })

  return new Hono()
    .post('/zandrel_login/api_recover_password/', (context) => {
      const { user_email = '', language = '', redirect_to } = getRequestBody(context)
      const user = getUsers().find(({ username, document, record }) =>
        [username, document, record.email].includes(user_email.trim().toLowerCase()),
      )
      if (!user) throw createHttpError(404, { error: 'Unknown user' })
      sendPasswordLink(user, new URL(context.req.url).origin, language, redirect_to)
      return context.json({ email: user.record.email })
    })
    .post('/zandrel_login/get_phone_number_with_document/', (context) => {
      const { document = '' } = getRequestBody(context)
      const user = getUsers().find((user) => user.document === removeNonDigits(document))
      if (!user) throw createHttpError(404, { error: 'Unknown document' })
      const phone = phoneNumbersByUsername[user.username]
      if (!phone) throw createHttpError(404, { phone_not_found: true })
      return context.json({ phone: `(${phone.slice(0, 2)}) *****-${phone.slice(-4)}`, user_id: user.record.id })
    })
    .post('/zandrel_login/send_code_by_sms/', (context) => {
      const { phone = '', user_id = '' } = getRequestBody(context)
      const user = findUserById(user_id)
      if (!user || phoneNumbersByUsername[user.username] !== removeNonDigits(phone))
        throw createHttpError(400, { error: 'This isn’t the user’s phone number' })
      const code = String(randomInt(100_000, 1_000_000))
      smsCodesByUserId.set(user_id, code)
      state.sentMessages.push({ to: phone, text: createSmsCodeMessage(code) })
      return context.json({})
    })
    .post('/zandrel_login/validate_code_sended_by_sms/', (context) => {
      const { code = '', user_id = '' } = getRequestBody(context)
      const user = findUserById(user_id)
      if (!user || smsCodesByUserId.get(user_id) !== code.trim()) throw createHttpError(401, { error: 'Wrong code' })
      smsCodesByUserId.delete(user_id)
      return context.json(createPasswordReset(user))
    })
    .post('/api_change_password/:uidb64/:token/', (context) => {
      requireCredentials(context)
      const { uidb64, token } = context.req.param()
      const user = usersByResetToken.get(token)
      if (!user || btoa(String(user.record.id)) !== uidb64) throw createHttpError(401, { error: 'Token inválido' })
      const { user_password = '', user_password_confirmation } = getRequestBody(context)
      if (user_password.length < 6 || user_password !== user_password_confirmation)
        throw createHttpError(400, { error: 'The password is too short, or the two passwords differ' })
      user.password = user_password
      usersByResetToken.delete(token)
      return context.json({})
    })
    .post('/webservices/mornbeck/login/', (context) => {
      requireCredentials(context)
      const { username = '' } = getRequestBody(context)
      const full_name = partnerFullNamesByUsername[username]
      if (!full_name || username in state.users)
        throw createHttpError(400, { error: 'The partner doesn’t know the user, or the user already has an account' })
      const user = createPartnerUser(username, full_name)
      state.users[username] = user
      sendPasswordLink(user, new URL(context.req.url).origin, String(user.record.id_user_language_selected))
      return context.json({})
    })
}
