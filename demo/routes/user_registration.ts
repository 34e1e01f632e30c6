import { type Context, Hono } from 'hono'
import { randomUUID } from 'node:crypto'
import type { RegistrationRequest } from '@/api/registration'
import { countries } from '../data/countries'
import { ageGroups, partnerProgrammeRoles } from '../data/partners'
import { branchRegions, companyGroups, registrationFormBranches } from '../data/registration_options'
import { companyBranches } from '../data/user_profiles'
import { createUser, type DemoUser } from '../data/users'
import { createHttpError, getRequestBody, requireCredentials } from '../http'
import { isStrongPassword } from '../passwords'
import type { DemoState } from '../state'
import { isFieldValueTaken } from './profile'

/** A form that `validateForm` has accepted. */
type ValidForm = Partial<RegistrationRequest> & Pick<RegistrationRequest, 'user_data' | 'user_clients'>

/** Users without an e-mail address sign in with their document or registration number. */
const getUsername = ({ email, user_data }: Partial<RegistrationRequest>) =>
  (email || user_data?.document || user_data?.register || '').toLowerCase()

/**
 * Registration of new users. A link activates the account. If accounts need approval, an
 * administrator gets the link.
 */
export function createUserRegistrationRoutes(state: DemoState): Hono {
  const inactiveUsersByToken = new Map<string, DemoUser>()
  const getAllUsers = () => [...Object.values(state.users), ...inactiveUsersByToken.values()]

  const getPassword = ({ password }: Partial<RegistrationRequest>) => {
    const { fields, default_password } = state.registrationSettings
    return password ?? (fields.password_fields ? '' : default_password)
  }

  /** Responds with 400 if the form is incomplete, or if another user has the same e-mail address, document or number. */
  function validateForm(form: Partial<RegistrationRequest>): asserts form is ValidForm {
    const { fields, use_accept_terms } = state.registrationSettings
    const { email = '', full_name, user_data, user_clients, accept_terms_and_conditions: hasAcceptedTerms } = form
    if (!user_data || !user_clients?.length) throw createHttpError(400, { detail: 'A required field is missing.' })

    const isComplete =
      getUsername(form) && (full_name || !fields.name_mandatory) && (hasAcceptedTerms || !use_accept_terms)
    if (!isComplete || !isStrongPassword(getPassword(form), state.registrationSettings))
      throw createHttpError(400, { detail: 'A required field is missing, or the password is too weak.' })

    const { document, register, register_2 } = user_data
    const uniqueValues = { email, document: document ?? '', register, register_2 }
    if (Object.entries(uniqueValues).some(([field, value]) => isFieldValueTaken(getAllUsers(), field, value)))
      throw createHttpError(400, { detail: 'Another user already has this e-mail address, document or number.' })
  }

  function createUserFromForm(form: ValidForm): DemoUser {
    const {
      addresses,
      birthday,
      branch_regional: _regionals,
      company: _company,
      company_branches,
      document,
      document_country_id,
      ...otherData
    } = form.user_data
    const companies = Object.values(state.companies).filter(({ id }) =>
      form.user_clients.some(({ client }) => client === id),
    )
    const user = createUser({
      id: 200 + getAllUsers().length,
      username: getUsername(form),
      name: form.full_name ?? '',
      document: document ?? '',
      password: getPassword(form),
      score: 0,
      about: 'Has registered.',
      companies: companies.length ? companies : [state.companies.aurora],
      record: {
        email: form.email ?? '',
        user_image: '',
        id_user_language_selected: Number(form.language),
        accept_terms_and_conditions: form.accept_terms_and_conditions ? new Date().toISOString() : null,
      },
    })
    Object.assign(user.account, otherData, {
      birthday,
      document_country: document_country_id,
      // The registration form sends the id of the country, but the profile contains the country's name.
      addresses: addresses.map((address) => ({
        ...address,
        country: Object.values(countries).find(({ id }) => id === address.country)?.name ?? '',
      })),
      company_branches: companyBranches.filter(({ id }) => id === company_branches),
    })
    return user
  }

  const handleRegistration =
    ({ needsApproval }: { needsApproval: boolean }) =>
    (context: Context) => {
      requireCredentials(context)
      if (needsApproval !== state.switches.approval)
        throw createHttpError(403, { detail: 'This type of registration is turned off.' })
      const form = getRequestBody<RegistrationRequest>(context)
      validateForm(form)
      const user = createUserFromForm(form)
      const token = randomUUID()
      inactiveUsersByToken.set(token, user)
      const { email, full_name } = user.record
      state.sentMessages.push({
        to: needsApproval ? 'The administrator' : email || full_name,
        text: needsApproval
          ? `${full_name} asks for an account. Approve it:`
          : `Welcome, ${full_name}! Activate your account, then sign in as ${user.username}:`,
        link: `${new URL(context.req.url).origin}/academy/activate/${token}/`,
      })
      return context.json({})
    }

  return new Hono()
    .get('/register_user/get_register_lists/', (context) =>
      context.json({
        genders: state.formOptionLists.genders,
        countries: Object.values(countries),
        profiles: partnerProgrammeRoles,
        age_groups: ageGroups,
      }),
    )
    .post('/register_user/:check{check_user_.+_existance}/', (context) => {
      const field = context.req.param('check').replace(/^check_user_|_existance$/g, '')
      return context.json({ exists: isFieldValueTaken(getAllUsers(), field, getRequestBody(context)[field]) })
    })
    .post('/register_user/search_branch/', (context) => {
      const { search = '', country } = getRequestBody(context)
      return context.json(
        registrationFormBranches.filter(
          (branch) =>
            String(branch.country) === country &&
            `${branch.name} ${branch.document} ${branch.register}`.toLowerCase().includes(search.toLowerCase()),
        ),
      )
    })
    .post('/register_user/new_list_branches/', (context) => {
      const { country, company_id } = getRequestBody(context)
      const branches = registrationFormBranches.filter((branch) =>
        company_id ? String(branch.company) === company_id : String(branch.country) === country,
      )
      // Only `get_profiles_branch` returns the companies for which a branch works.
      return context.json(branches.map(({ clients: _clients, ...branch }) => branch))
    })
    .post('/register_user/get_profiles_branch/', (context) => {
      const branch = registrationFormBranches.find(({ id }) => String(id) === getRequestBody(context).branch_id)
      if (!branch) throw createHttpError(404, { detail: 'Not found.' })
      return context.json(branch)
    })
    .post('/register_user/list_companies/', (context) => context.json(companyGroups))
    .post('/register_user/list_regionals/', (context) => context.json(branchRegions))
    .post('/register_user/register_user/', handleRegistration({ needsApproval: false }))
    .post('/register_user/pre_register_user/', handleRegistration({ needsApproval: true }))
    .get('/academy/activate/:token/', (context) => {
      const token = context.req.param('token')
      const user = inactiveUsersByToken.get(token)
      if (user) {
        inactiveUsersByToken.delete(token)
        state.users[user.username] = user
        if (state.switches.approval)
          state.sentMessages.push({
            to: user.record.email,
            text: `Your account is approved. Sign in as ${user.username}.`,
          })
      }
      return context.redirect('/')
    })
}
