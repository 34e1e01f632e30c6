import { readTenantConfiguration, readFormOptionLists, readUserData } from '@/api/session'
import { isDataExpired } from '@/core/helpers/data_expiry'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { logError } from '@/core/reporting/log_error'
import { dispatch, getter } from '@/core/state'
import { toUserDataPayload } from '@/core/state/modules/common'
import { setPendingConfigurationRequest, storeTenantConfiguration } from './tenant_configuration'

let latestLoad: Promise<boolean> | undefined

/** Waits for the latest `loadUserAndTenantConfiguration`. Until then, the user record in the store may be outdated. */
export const waitForUserAndTenantConfiguration = () => latestLoad

/**
 * Loads the data that all pages need: the user record, the tenant configuration, and the site lists
 * (options for forms and filters). If one request fails, nothing is stored. Without `force`, the
 * data is only loaded if it is older than three minutes. Returns whether new data has been stored.
 */
export async function loadUserAndTenantConfiguration({ force = false } = {}): Promise<boolean> {
  if (!force) {
    // A page reload may have aborted the last load. Then its time stamp was persisted, but the lists are still empty.
    const wasInterrupted = !latestLoad && !getter('site_lists/countries').length
    if (!wasInterrupted && !isDataExpired(getter('common/date_request_set_user_data'))) return false
    dispatch('common/SET_DATE_REQUEST_USER_DATA', [new Date()])
  }
  return (latestLoad = setPendingConfigurationRequest(loadAndStore()))
}

async function loadAndStore() {
  const userId = getter('common/id')
  try {
    return await withLoadingOverlay(async () => {
      const [configuration, user, lists] = await Promise.all([
        readTenantConfiguration(),
        readUserData(),
        readFormOptionLists(),
      ])
      if (!user?.id) throw new Error('The user record has no id')
      // Ignore the response if the user has signed out meanwhile, or if another user has signed in.
      if (getter('common/id') !== userId) return false
      dispatch('common/SET_USER_DATA', toUserDataPayload(user))
      storeTenantConfiguration(configuration)
      dispatch('site_lists/SET_LISTS', [lists])
      return true
    }, 'everywhere')
  } catch (error) {
    logError(error)
    return false
  }
}
