/*
 * Builds the configuration from the demo state on each request, so a changed switch takes effect
 * with the next one. The other routes return the signed-in user's record and the form options, or
 * save the selected company, country and language. The selection is written into the user's
 * record, which `/accounts/read_user_data/` returns.
 */
import { Hono } from 'hono'
import type { TenantConfiguration } from '@/api/session'
import { tradePartnerSignInSettings } from '../data/partners'
import { createHttpError, getRequestBody, getSignedInUser, requireCredentials } from '../http'
import type { DemoState } from '../state'

/**
 * Routes for the data that the client loads at its start: the configuration, the user, and the
 * options of forms and filters.
 */
export const createStartupDataRoutes = (state: DemoState) =>
  new Hono()
    .get('/clients/config/', (context) => {
      requireCredentials(context)
      // This is `undefined` for visitors. The company filter below relies on that: `undefined`
      // lets all companies through, while the empty list of a user without companies lets none
      // through.
      const userCompanyIds = context.get('user')?.record.user_clients.map(({ id }) => id)
      // In `login`, later entries override earlier ones, so the approval switch has to follow the
      // stored settings. Spreading `false` adds nothing. Relative partner URLs are resolved
      // against the URL of the request, and absolute ones keep their own host.
      const configuration: TenantConfiguration = {
        login: {
          ...state.loginSettings,
          ...(state.switches.approval && { user_register: false, user_pre_register: true }),
          under_maintenance: state.switches.maintenance,
          use_portfolio_page: state.switches.publicCatalogue,
          oauth2: [
            ...state.loginSettings.oauth2,
            ...(state.switches.tradePartners ? tradePartnerSignInSettings : []),
          ].map((partner) => ({ ...partner, oauth_url: new URL(partner.oauth_url, context.req.url).href })),
        },
        // Visitors get all companies, and signed-in users get their own companies.
        clients: Object.values(state.companies).filter(({ id }) => userCompanyIds?.includes(id) ?? true),
        self_register: state.registrationSettings,
        user_profile: state.profileFormFields,
        languages: state.languages,
        qty_login_attempts: state.failedSignIns,
        layout: state.layout,
      }
      return context.json(configuration)
    })
    .get('/accounts/read_user_data/', (context) => context.json(getSignedInUser(context).record))
    .get('/accounts/get_site_registration_lists/', (context) => {
      getSignedInUser(context)
      return context.json(state.formOptionLists)
    })
    .post('/accounts/set_user_selection/', (context) => {
      const { record } = getSignedInUser(context)
      const body = getRequestBody(context)
      // Ids are converted to text to compare them with the body. Only the user's own companies are
      // searched, so the id of any other company is refused below.
      const company = record.user_clients.find(({ id }) => String(id) === body.client)
      // If the company has no countries, the user's country doesn't change.
      const countryId = company?.countries?.length
        ? company.countries.find(({ id }) => String(id) === body.country)?.id
        : record.id_user_client_country_selected
      const language = state.languages.find(({ id }) => String(id) === body.language)
      // If a company has countries, an id that isn't among them leaves `countryId` undefined, and
      // the request fails.
      if (!company || !countryId || !language)
        throw createHttpError(400, { detail: 'The user can’t select this company, country or language.' })
      // Runs after all three checks, so a refused request doesn't save a part of the selection.
      Object.assign(record, {
        id_user_client_selected: company.id,
        id_user_client_country_selected: countryId,
        id_user_language_selected: language.id,
      })
      return context.json({})
    })
