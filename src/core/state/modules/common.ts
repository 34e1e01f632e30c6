import { defineVuexModule, type StoredState } from '../define_module'
import type { Country, Id, UserPermission, UserRecord } from '@/api/records'

/** The values of all fields before the sign-in and after the sign-out. */
export const emptyUser: UserRecord = {
  accept_terms_and_conditions: '',
  email: '',
  full_name: '',
  has_mandatory_surveys: false,
  id: '',
  id_user_campaign_selected: '',
  id_user_client_country_selected: '',
  id_user_client_profile: '',
  id_user_client_selected: '',
  id_user_language_selected: '',
  is_superuser: false,
  user_client_module_items: [],
  user_clients: [],
  user_firebase_document: '',
  user_firebase_document_ranking_areas: [],
  user_image: '',
  user_reward_campaign: '',
  user_branches: [],
  user_campaigns: '',
  status: '',
  accept_cookies_policy: '',
}

const userFields = Object.keys(emptyUser) as (keyof UserRecord)[]

/** Converts a user record to the payload of `SET_USER_DATA`: an array with the values of `userFields`. */
export const toUserDataPayload = (record: UserRecord): unknown[] => userFields.map((field) => record[field])

/** The session: the tokens, the user record, and what the user has selected. */
const initialState = () => ({
  ...emptyUser,
  user_reward_campaign: {} as UserRecord['user_reward_campaign'],
  access_token: '',
  refresh_token: '',
  user_firebase_token: '',
  /**
   * Set if a partner's website has signed the user in. This session can't be renewed: the first 401
   * response ends it.
   */
  webservice_token: '',
  user_language_selected: '',
  user_change_password: false,
  user_countries: [] as Country[],
  /**
   * Query of the URL that the user opened while signed out. After the sign-in, the query is added
   * to the landing page's URL.
   */
  redirect_url: {} as Record<string, unknown>,
  /**
   * Time of the last request by `loadUserAndTenantConfiguration`. After a page reload this is a
   * string, because the state is saved as JSON.
   */
  date_request_set_user_data: '' as Date | string,
})

type Common = ReturnType<typeof initialState>

function compareNames(a: { name?: string }, b: { name?: string }) {
  const nameA = a.name?.trim() ?? ''
  const nameB = b.name?.trim() ?? ''
  if (nameA === nameB) return 0
  return nameA < nameB ? -1 : 1
}

function getPermissionsForSelectedCompany(state: StoredState<Common>): UserPermission[] {
  const selectedCompany = state.user_client_module_items?.find(
    ({ id }) => String(id) === String(state.id_user_client_selected),
  )
  return selectedCompany?.module_items ?? []
}

export const userSessionModule = defineVuexModule({
  state: initialState,
  getters: { user_module_items: getPermissionsForSelectedCompany },
  actions: {
    SET_ACCESS_TOKEN: ['access_token', 'refresh_token', 'user_firebase_token'],
    SET_USER_TOKEN: ['access_token'],
    SET_WEBSERVICE_TOKEN: ['webservice_token'],
    SET_CLIENT: ['id_user_client_selected'],
    SET_COUNTRY: ['id_user_client_country_selected'],
    SET_USER_COUNTRIES: ['user_countries'],
    SET_LANGUAGE_CODE: ['user_language_selected'],
    SET_TERMS_AND_CONDITIONS: ['accept_terms_and_conditions'],
    SET_COOKIES_POLICY: ['accept_cookies_policy'],
    SET_MANDATORY_SURVEYS: ['has_mandatory_surveys'],
    SET_USER_IMAGE: ['user_image'],
    SET_USER_CHANGE_PASSWORD: ['user_change_password'],
    SET_REDIRECT_URL: ['redirect_url'],
    SET_DATE_REQUEST_USER_DATA: ['date_request_set_user_data'],
    /** Use `toUserDataPayload` for the payload. */
    SET_USER_DATA(state: Common, values: unknown[]) {
      const userRecord: Partial<UserRecord> = Object.fromEntries(
        userFields.map((field, position) => [field, values[position]]),
      )
      const user_clients = (userRecord.user_clients ?? []).toSorted(compareNames)
      Object.assign(state, userRecord, { user_clients })
    },
    SET_LANGUAGE(state: Common, [id]: [Id]) {
      state.id_user_language_selected = parseInt(String(id), 10)
    },
  },
})
