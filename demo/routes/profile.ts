import { Hono } from 'hono'
import type { UserProfileRequest, UserProfileRecord } from '@/api/profile'
import { companyBranches } from '../data/user_profiles'
import type { DemoUser } from '../data/users'
import { createHttpError, getRequestBody, getSignedInUser } from '../http'
import { isStrongPassword } from '../passwords'
import type { DemoState } from '../state'

/** Removes spaces, dots and hyphens, so that different spellings of the same number are equal. */
const removeSeparators = (text: string | null | undefined) => (text ?? '').replace(/[\s.-]/g, '')

const toProfileResponse = ({
  record,
  document,
  account: { nick_name, user_profile, ...data },
}: DemoUser): UserProfileRecord => ({
  email: record.email,
  full_name: record.full_name,
  nick_name,
  user_profile,
  user_data: { ...data, document },
})

/** Fields that must have a different value for each user, such as the e-mail address. */
const uniqueFields: Record<string, (user: DemoUser) => string | null | undefined> = {
  document: ({ document }) => document,
  register: ({ account }) => account.register,
  register_2: ({ account }) => account.register_2,
  email: ({ record }) => record.email,
}

/** Whether a user already has this value, for example this e-mail address. Several users may have an empty value. */
export function isFieldValueTaken(users: DemoUser[], field: string, value: string | undefined) {
  const getValue = uniqueFields[field]
  if (!getValue) throw createHttpError(404)
  return (
    removeSeparators(value) !== '' && users.some((user) => removeSeparators(getValue(user)) === removeSeparators(value))
  )
}

let lastAddressId = 100

/** The user's profile: personal data, image and password, and the deletion of the account. */
export const createProfileRoutes = (state: DemoState) =>
  new Hono()
    .get('/zandrel_profile/my_profile/', (context) => context.json(toProfileResponse(getSignedInUser(context))))

    .put('/zandrel_profile/my_profile/change_user_data/', (context) => {
      const user = getSignedInUser(context)
      const { email = '', full_name = '', user_data } = getRequestBody<UserProfileRequest>(context)
      if (!user_data || !full_name) throw createHttpError(400, { detail: 'A required field is missing.' })
      const { company_branches, document, document_country_id, addresses, birthday, ...otherData } = user_data
      Object.assign(user.record, { email, full_name })
      user.document = removeSeparators(document)
      // Fields that the request doesn't contain keep their value.
      Object.assign(user.account, otherData, {
        birthday: birthday || null,
        document_country: document_country_id,
        company_branches: companyBranches.filter(({ id }) => company_branches.includes(id)),
        addresses: addresses.map((address) => ({ ...address, address_id: address.address_id || ++lastAddressId })),
      })
      return context.json(toProfileResponse(user))
    })

    .post('/admin_users/users/:check{check_.+_existance}/', (context) => {
      getSignedInUser(context)
      const field = context.req.param('check').replace(/^check_|_existance$/g, '')
      const body = getRequestBody(context)
      const otherUsers = Object.values(state.users).filter(({ record }) => String(record.id) !== body.id_user)
      return context.json({ exists: isFieldValueTaken(otherUsers, field, body[field]) })
    })

    .get('/zandrel_profile/my_profile/get_branches/', (context) => {
      getSignedInUser(context)
      const search = (context.req.query('search') ?? '').toLowerCase()
      return context.json(
        companyBranches.filter(({ name, document, register }) =>
          `${name} ${document} ${register}`.toLowerCase().includes(search),
        ),
      )
    })

    .put('/zandrel_profile/my_profile/change_user_image/', (context) => {
      const { record } = getSignedInUser(context)
      const { image } = getRequestBody(context)
      if (!image) throw createHttpError(400, { image: ['Required.'] })
      // Uploaded files need a URL with an expiry date. The URL of a profile image never expires.
      record.user_image = `${image}?until=${Number.MAX_SAFE_INTEGER}`
      return context.json({ user_image: record.user_image })
    })

    .post('/zandrel_profile/my_profile/request_account_anonymize/', (context) => {
      const user = getSignedInUser(context)
      if (getRequestBody(context).full_name_confirmation !== user.record.full_name)
        throw createHttpError(400, { detail: 'The name isn’t the user’s own name.' })
      delete state.users[user.username]
      return context.json({})
    })

    .post('/zandrel_profile/my_profile/change_user_password/', (context) => {
      const user = getSignedInUser(context)
      const { current_password, new_password = '', confirm_password } = getRequestBody(context)
      const isValid = isStrongPassword(new_password, state.registrationSettings) && new_password === confirm_password
      if (current_password !== user.password || !isValid)
        throw createHttpError(400, { detail: 'The current password is wrong, or the new one is invalid.' })
      user.password = new_password
      return context.json({})
    })
