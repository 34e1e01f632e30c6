/*
 * Simulates both sides of a partner's OAuth sign-in and the programme's API. The sign-in page
 * issues a code and sends the browser back with it. The API exchanges the code once for a session
 * and creates the account if needed. Registration, campaigns and joining then identify the user by
 * the id from that exchange, and joining also needs the code again. Codes live in memory with
 * these routes, while accounts and programme users are in the shared state.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import { randomUUID } from 'node:crypto'
import type { PartnerProgrammeCodeResponse, PartnerProgrammeRegistrationRequest } from '@/api/partners'
import {
  partnerProgrammeAgencies,
  partnerProgrammeBranches,
  partnerProgrammeCampaigns,
  partnerProgrammeSignInSettings,
  type PartnerProgrammeUser,
  partnerProgrammeRetailers,
} from '../data/partners'
import { createUser } from '../data/users'
import { createHttpError, getRequestBody, requireCredentials } from '../http'
import { createToken } from '../sessions'
import type { DemoState } from '../state'
import { renderHtmlPage } from './external_pages'

/** The API's codes for the field `user_status`. */
const userStatus = { active: 1, blocked: 8 }

/** The partner programme. Its users sign in on the programme's own page, which this file simulates too. */
export function createPartnerProgrammeRoutes(state: DemoState): Hono {
  /**
   * OAuth codes from the partner's sign-in page. A code can start one session. A used code still
   * identifies the user.
   */
  const signInCodes = new Map<string, { user: PartnerProgrammeUser; isUsed: boolean }>()

  /** Returns the account of a partner user. Creates the account at the first sign-in. */
  const getOrCreateAccount = ({ username, name, language }: PartnerProgrammeUser) =>
    (state.users[username] ??= createUser({
      id: 300 + Object.keys(state.users).length,
      username,
      name,
      document: '',
      password: randomUUID(),
      companies: [state.companies.aurora],
      about: 'Has signed in through the partner programme.',
      record: { user_image: '', id_user_language_selected: language },
    }))
  // Programme users don't carry an account id, so each is matched through the account stored under
  // the username. The comparison is strict: the string `"301"` doesn't match the id 301.
  const findProgrammeUser = (userId: unknown) => {
    const programmeUser = state.partnerProgrammeUsers.find(
      ({ username }) => state.users[username]?.record.id === userId,
    )
    if (!programmeUser || programmeUser.isBlocked)
      throw createHttpError(403, { detail: 'The user is unknown or blocked.' })
    return programmeUser
  }

  return (
    new Hono()
      // The partner programme's own sign-in page.
      .get('/academy/programme/', (context) => {
        const { client_id, response_type, redirect_uri = '', state: oauthState = '' } = context.req.query()
        // Checked before the page is shown, because without `redirect_uri` there would be no place
        // to send the code.
        if (client_id !== partnerProgrammeSignInSettings.client_id || response_type !== 'code' || !redirect_uri)
          throw createHttpError(400, { error: 'invalid_request' })
        // The form has no `action`, so it posts to the URL of this page, which the next route
        // handles. The hidden fields carry the redirect and state over, and the clicked button
        // supplies the username.
        return renderHtmlPage(
          context,
          'Programme account',
          html` <p>Here users of the partner programme sign in. Choose one:</p>
            <form method="post">
              <input type="hidden" name="redirect_uri" value="${redirect_uri}" />
              <input type="hidden" name="state" value="${oauthState}" />
              ${state.partnerProgrammeUsers.map(({ username, name, about }) => html`<p><button name="username" value="${username}">${name}</button> ${about}</p>`)}
            </form>`,
        )
      })
      .post('/academy/programme/', (context) => {
        const { redirect_uri, state: oauthState = '', username } = getRequestBody(context)
        const user = state.partnerProgrammeUsers.find((programmeUser) => programmeUser.username === username)
        if (!user || !redirect_uri) throw createHttpError(400, { error: 'invalid_request' })
        const code = createToken()
        // Stores the programme user object itself. Joining a campaign later compares this object
        // by identity.
        signInCodes.set(code, { user, isUsed: false })
        // 303 makes the browser follow with GET after the POST. The state goes back as it came, so
        // that the client can match the answer to its request.
        return context.redirect(`${redirect_uri}?${new URLSearchParams({ code, state: oauthState })}`, 303)
      })

      .get('/webservices/appvrx/', (context) => {
        requireCredentials(context)
        const signIn = signInCodes.get(context.req.query('code') ?? '')
        // A second exchange of the same code gets 401, just like an unknown code.
        if (!signIn || signIn.isUsed) throw createHttpError(401, { error: 'invalid_grant' })
        // The code is marked and not deleted, because `set_user_campaign` still looks up its user.
        signIn.isUsed = true
        const { user } = signIn
        const account = getOrCreateAccount(user)
        // The type leaves out the tokens, since a blocked user's response has none. In
        // `user_register`, name and email come after the stored registration, so they win over
        // fields of the same name.
        const access: Omit<PartnerProgrammeCodeResponse, 'access_token' | 'refresh_token' | 'user_firebase_token'> = {
          user_id: account.record.id,
          user_status: user.isBlocked ? userStatus.blocked : userStatus.active,
          id_user_language_selected: user.language,
          companies: partnerProgrammeRetailers,
          agency_companies: partnerProgrammeAgencies,
          user_register: { ...user.registration, full_name: user.name, email: account.record.email },
        }
        // A blocked user isn't refused with an error. `...false` adds nothing, so the response has
        // no tokens, and `user_status` is 8.
        return context.json({ ...(!user.isBlocked && state.startSession(account)), ...access })
      })

      .get('/webservices/appvrx/company_branches/', (context) => {
        requireCredentials(context)
        // The parameter can be repeated: `company=3&company=5` returns the branches of both.
        // Without it, the list is empty.
        const companyIds = context.req.queries('company') ?? []
        return context.json({
          company_branches: partnerProgrammeBranches.filter(({ company_id }) =>
            companyIds.includes(String(company_id)),
          ),
        })
      })

      .post('/webservices/appvrx/', (context) => {
        requireCredentials(context)
        // `change` is the rest of the body, so the user id and the consent flag don't end up in
        // the stored registration.
        const { user_id, accept_terms_and_conditions, ...change } =
          getRequestBody<PartnerProgrammeRegistrationRequest>(context)
        const user = findProgrammeUser(user_id)
        if (!accept_terms_and_conditions || !change.profile_id || !change.branches?.length)
          throw createHttpError(400, { detail: 'A required field is missing.' })
        // Replaces the earlier registration as a whole. Fields that the new request leaves out are
        // gone.
        user.registration = { ...change, accepted_terms_and_conditions: true }
        return context.json({})
      })

      .post('/webservices/appvrx/campaigns/', (context) => {
        requireCredentials(context)
        const {
          user_id,
          profile_id,
          branches = [],
        } = getRequestBody<{ user_id: number; profile_id: number; branches: number[] }>(context)
        const user = findProgrammeUser(user_id)
        // Without branches, the length 0 rejects every campaign and the list is empty. Which
        // branches were sent makes no difference, only the profile does.
        const openCampaigns = partnerProgrammeCampaigns.filter(
          ({ profiles }) => branches.length && profiles.includes(Number(profile_id)),
        )
        // Taking `profiles` out by name keeps it from the response. `is_participant` is worked out
        // per user and isn't part of the campaign data.
        return context.json(
          openCampaigns.map(({ profiles: _profiles, ...campaign }) => ({
            ...campaign,
            is_participant: user.campaigns.includes(campaign.id),
          })),
        )
      })

      .post('/webservices/appvrx/set_user_campaign/', (context) => {
        requireCredentials(context)
        const {
          user_id,
          campaign_id,
          code = '',
        } = getRequestBody<{ user_id: number; campaign_id: number; code: string }>(context)
        const user = findProgrammeUser(user_id)
        // The code must have been issued to this same user, so a user id alone isn't enough.
        // Whether the code has been used doesn't matter here.
        if (signInCodes.get(code)?.user !== user || !partnerProgrammeCampaigns.some(({ id }) => id === campaign_id))
          throw createHttpError(403, { detail: 'The code is wrong, or the campaign doesn’t exist.' })
        // The set keeps a campaign from being listed twice: joining 4 with `[2, 4]` leaves `[2,
        // 4]`.
        user.campaigns = [...new Set([...user.campaigns, campaign_id!])]
        // The account holds one selected campaign, the one joined last, while the programme user
        // keeps the full list.
        getOrCreateAccount(user).record.id_user_campaign_selected = campaign_id
        return context.json({})
      })
  )
}
