import { nextTick, watch } from 'vue'
import { saveSelectedCompanyAndLanguage } from '@/api/session'
import { attempt } from '@/core/attempt'
import { $eventBus, useEventBusListener } from '@/core/event_bus'
import { findById } from '@/core/helpers/find_by_id'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { isMobile } from '@/core/platform'
import { getRouteLocation, router, scrollToTop } from '@/core/router'
import { dispatch, getCurrentUserId, getter, resetAllFilters, sharedSession, useGetter } from '@/core/state'
import type { Id } from '@/api/records'
import { getHomeRouteName } from './landing_page'
import { applyLanguageOrReloadPage } from './language'
import { getSelection, type Selection } from './selected_company'
import { waitForUserAndTenantConfiguration } from './user_and_configuration'

// Users can select one of their companies, a country and a language. The app changes at once, and
// the selection is sent to the server. Then all data that depends on the selection is reloaded.

/** The fields of the store module `common` with the selection. */
const selectionFields = [
  'id_user_client_selected',
  'id_user_client_country_selected',
  'id_user_language_selected',
] as const

const getCountries = (companyId: Id) => findById(getter('common/user_clients'), companyId)?.countries

// --- Selecting ---

export function selectCompany(client: Id) {
  const selection = getSelection()
  if (String(client) === String(selection.client)) return
  const countries = getCountries(client) ?? []
  const isCountryAvailable = findById(countries, selection.country) !== undefined
  const country = isCountryAvailable || !countries[0] ? selection.country : countries[0].id
  void changeSelection({ ...selection, client, country })
}

export const selectCountry = (country: Id) => void changeSelection({ ...getSelection(), country })
export const selectLanguage = (language: Id) => void changeSelection({ ...getSelection(), language })

function storeSelection({ client, country, language }: Selection) {
  dispatch('common/SET_CLIENT', [client])
  dispatch('common/SET_COUNTRY', [country])
  dispatch('common/SET_LANGUAGE', [language])
}

/** Whether `changeSelection` is running. `useCompanyAndLanguageWatcher` ignores changes meanwhile. */
let isSelecting = false

/**
 * Changes the selection, sends it to the server, and then reloads all data, even if the selection is the same as before (see
 * docs/behaviour.md). If the server doesn't accept the new selection, restores the previous one.
 */
const changeSelection = (newSelection: Selection) =>
  withLoadingOverlay(async () => {
    const previousSelection = getSelection()
    isSelecting = true
    try {
      // Other tabs receive the new selection only after the server has accepted it.
      sharedSession.pauseSync([...selectionFields])
      storeSelection(newSelection)
      const isAccepted = await attempt(() => saveSelectedCompanyAndLanguage(newSelection))
      const hasSignedOut = !getCurrentUserId()
      if (!isAccepted && !hasSignedOut) {
        notify('negative', 'an_unexpected_error_has_occurred_try_again')
        storeSelection(previousSelection)
        // Let the watchers run while `isSelecting` is still true.
        await nextTick()
      }
      sharedSession.resumeSync()
      if (!isAccepted) return

      const hasNewCompany = getter('common/id_user_client_selected') !== previousSelection.client
      if (hasNewCompany) resetAllFilters()
      await reloadAndOpenHome()
    } finally {
      isSelecting = false
    }
  }, 'everywhere')

// --- Reloading the data ---

/**
 * Reloads all shared data and then opens the home page, because the current page still shows data
 * of the previous selection.
 */
async function reloadAndOpenHome() {
  await reloadUserAndTenantConfiguration()
  const hasSignedOut = !getCurrentUserId()
  if (hasSignedOut) return

  const homeUrl = router.resolve({ name: 'home' }).href
  const isPageReloading = await applyLanguageOrReloadPage(homeUrl)
  if (isPageReloading) return
  $eventBus.emit('updateUserPoints', [])
  const isHomeOpen = router.currentRoute.value.name === getHomeRouteName()
  if (isHomeOpen) {
    $eventBus.emit('reloadHome', [])
    $eventBus.emit('reloadPoints', [])
    void scrollToTop()
  } else {
    // Don't open "home" if the new company has no home page: if the user is still on the home page of the previous company,
    // the router would ignore that.
    await router.push(getRouteLocation(getHomeRouteName(), { replace: isMobile }))
  }
}

function reloadUserAndTenantConfiguration() {
  // The layouts of activities and webinar lounges reload only data that is older than three minutes. Without its time, all
  // data counts as old.
  const { meta, name } = router.currentRoute.value
  const isActivityOrLounge = meta.parent !== 'closed' || String(name).endsWith('lounge')
  if (isActivityOrLounge) dispatch('common/SET_DATE_REQUEST_USER_DATA', [''])
  // The layout listens to this event (see `useUserDataAndTheme`).
  $eventBus.emit('getAll', [])
  return waitForUserAndTenantConfiguration()
}

// --- Changes that the user hasn't made in this tab ---

/**
 * For the layout of signed-in users. Keeps the list of countries up to date, and reloads the data if the company has
 * changed in the user's record, or if the user has selected something else in another tab.
 */
export function useCompanyAndLanguageWatcher() {
  watch(
    () => getCountries(getter('common/id_user_client_selected')),
    (countries) => dispatch('common/SET_USER_COUNTRIES', [countries ?? []]),
    { immediate: true },
  )
  watch(useGetter('common/id_user_client_selected'), () => {
    if (isSelecting) return
    resetAllFilters()
    // The company also changes when the user signs out. Then there is nothing to reload.
    if (!getCurrentUserId()) return
    const homeRoute = getHomeRouteName()
    const isHomePageMissing = router.currentRoute.value.name === 'home' && homeRoute !== 'home'
    if (isHomePageMissing) void router.replace(getRouteLocation(homeRoute))
    else $eventBus.emit('reloadHome', [])
  })
  useEventBusListener('sessionChangedInOtherTab', (previousValues) => {
    const hasNewSelection = selectionFields.some(
      // The country is `null` or empty if the company has no countries.
      (field) => field in previousValues && String(previousValues[field] ?? '') !== String(getter(`common/${field}`)),
    )
    if (hasNewSelection && !isSelecting) void withLoadingOverlay(reloadAndOpenHome, 'everywhere')
  })
}
