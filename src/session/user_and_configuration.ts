import { readTenantConfiguration, readFormOptionLists, readUserData } from '@/api/session'
import { isDataExpired } from '@/core/helpers/data_expiry'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { logError } from '@/core/reporting/log_error'
import { dispatch, getCurrentUserId, getter } from '@/core/state'
import { toUserDataPayload } from '@/core/state/modules/common'
import { getSelection } from './selected_company'
import { storeTenantConfiguration } from './tenant_configuration'

// Loads the data that all pages for signed-in users need: the user record, the tenant configuration, and the site lists
// (options for forms and filters).

/** The latest load since the page was opened or reloaded. */
let latestLoad: Promise<boolean> | undefined
let hasLatestLoadFailed = false

/** Waits for the latest `loadUserAndTenantConfiguration`. Until then, the user record in the store may be outdated. */
export const waitForUserAndTenantConfiguration = () => latestLoad

/**
 * Loads the data if it is older than three minutes, or with `force`. Returns whether new data has been stored. If one
 * request fails, nothing is stored. Shows a loading overlay, unless `inBackground` is set.
 */
export async function loadUserAndTenantConfiguration({ force = false, inBackground = false } = {}): Promise<boolean> {
  if (!force) {
    if (isStoredDataCurrent()) return false
    dispatch('common/SET_DATE_REQUEST_USER_DATA', [new Date()])
  }
  latestLoad = inBackground ? loadAndStore() : withLoadingOverlay(loadAndStore, 'everywhere')
  return latestLoad
}

/** Returns a string that changes when another user signs in, or when the user selects another company, country or language. */
const getUserAndSelectionKey = () => [getCurrentUserId(), ...Object.values(getSelection())].join()

async function loadAndStore() {
  const keyAtRequest = getUserAndSelectionKey()
  hasLatestLoadFailed = false
  try {
    const [configuration, user, lists] = await Promise.all([
      readTenantConfiguration(),
      readUserData(),
      readFormOptionLists(),
    ])
    if (!user.id) throw new Error('The user record has no id')
    const isStale = getUserAndSelectionKey() !== keyAtRequest
    if (isStale) return false
    dispatch('common/SET_USER_DATA', toUserDataPayload(user))
    storeTenantConfiguration(configuration)
    dispatch('site_lists/SET_LISTS', [lists])
    return true
  } catch (error) {
    logError(error)
    hasLatestLoadFailed = true
    return false
  }
}

// --- The data in the store ---

function isStoredDataCurrent() {
  // After a page reload, the store may contain the time of a load, but not all of its data: the reload has interrupted that
  // load, or the data didn't fit into the local storage (see `core/state/save_state.ts`).
  const isFromBeforeReload = latestLoad === undefined
  if (isFromBeforeReload && !isStoredDataComplete()) return false
  return !isDataExpired(getter('common/date_request_set_user_data'))
}

function isStoredDataComplete() {
  const hasAllCompanies = getter('params/clients').length >= getter('common/user_clients').length
  return hasAllCompanies && getter('site_lists/countries').length > 0
}

/** Whether the first load after the sign-in has failed. Then forms and filters have no options. */
export const isDataMissing = () => hasLatestLoadFailed && Boolean(getCurrentUserId()) && !isStoredDataComplete()
