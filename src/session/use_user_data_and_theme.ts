import { watch } from 'vue'
import { useRoute } from 'vue-router'
import { useEventBusListener } from '@/core/event_bus'
import { useGetter } from '@/core/state'
import { applyCompanyColours } from './colours'
import { applySelectedLanguage } from './language'
import { isDataMissing, loadUserAndTenantConfiguration } from './user_and_configuration'

interface UserDataAndThemeOptions {
  /** Whether the bus event `getAll` reloads the data even if it is less than three minutes old. */
  forceReloadOnGetAllEvent: boolean
  /** Whether to load the data when the layout is created. Not needed if the previous page has just loaded the data. */
  immediate?: boolean
}

/**
 * For the layouts of all pages for signed-in users. Loads the user record and the tenant
 * configuration, and applies the user's language and the company's colours. Applies them again
 * after the user has selected another language or company.
 */
export function useUserDataAndTheme({ forceReloadOnGetAllEvent, immediate = true }: UserDataAndThemeOptions) {
  async function load(options?: { force?: boolean; inBackground?: boolean }) {
    const hasNewData = await loadUserAndTenantConfiguration(options)
    if (!hasNewData) return
    applyCompanyColours()
    await applySelectedLanguage()
  }

  // Use the data from the last visit until the new data has loaded.
  void applySelectedLanguage()
  applyCompanyColours()
  if (immediate) void load()
  useEventBusListener('getAll', () => void load({ force: forceReloadOnGetAllEvent }))
  // If the data couldn't be loaded after the sign-in, try again with the next page. The requests may fail on every page, so
  // don't show an overlay.
  const route = useRoute()
  watch(
    () => route.path,
    () => {
      if (isDataMissing()) void load({ force: true, inBackground: true })
    },
  )
  watch(useGetter('common/id_user_client_selected'), applyCompanyColours)
  watch(useGetter('common/id_user_language_selected'), (id) => {
    // After a sign-out, no language is selected until the sign-in page selects one.
    if (id) void applySelectedLanguage()
  })
}
