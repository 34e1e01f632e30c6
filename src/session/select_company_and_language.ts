import { nextTick, onBeforeUnmount, watch } from 'vue'
import { saveSelectedCompanyAndLanguage } from '@/api/session'
import { $eventBus } from '@/core/event_bus'
import { findById } from '@/core/helpers/find_by_id'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { isMobile } from '@/core/platform'
import { logError } from '@/core/reporting/log_error'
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

const getCompanyCountries = () =>
  findById(getter('common/user_clients'), getter('common/id_user_client_selected'))?.countries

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

// --- Saving a new selection ---

/**
 * Whether this tab is sending a new selection to the server and reloading the data. `useCompanyAndLanguageWatcher` ignores
 * changes meanwhile.
 */
let isSelecting = false

/** Restores the previous selection after a failed request, because the server still returns data for that selection. */
async function restoreSelection({ client, country, language }: Selection) {
  dispatch('common/SET_CLIENT', [client])
  dispatch('common/SET_COUNTRY', [country])
  dispatch('common/SET_LANGUAGE', [language])
  // Let the watchers run while `isSelecting` is still true.
  await nextTick()
}

/**
 * Sends the selection in the store to the server, and returns whether that was successful. If the request fails, restores
 * the previous selection.
 */
async function sendOrRestoreSelection(previousSelection: Selection) {
  // Other tabs receive the new selection only after the server has accepted it.
  sharedSession.pauseSync([...selectionFields])
  try {
    await saveSelectedCompanyAndLanguage(getSelection())
    return true
  } catch (error) {
    logError(error)
    const hasSignedOut = !getCurrentUserId()
    if (hasSignedOut) return false
    notify('negative', 'an_unexpected_error_has_occurred_try_again')
    await restoreSelection(previousSelection)
    return false
  } finally {
    sharedSession.resumeSync()
  }
}

/** Sends the new selection in the store to the server, and reloads all data. */
const saveSelection = (previousSelection: Selection) =>
  withLoadingOverlay(async () => {
    isSelecting = true
    try {
      const isSaved = await sendOrRestoreSelection(previousSelection)
      if (!isSaved) return
      const hasNewCompany = getter('common/id_user_client_selected') !== previousSelection.client
      if (hasNewCompany) resetAllFilters()
      await reloadAndOpenHome()
    } finally {
      isSelecting = false
    }
  }, 'everywhere')

export function selectCompany(companyId: Id) {
  const previousSelection = getSelection()
  if (String(companyId) === String(previousSelection.client)) return
  dispatch('common/SET_CLIENT', [companyId])
  const countries = getCompanyCountries() ?? []
  const isCountryAvailable = findById(countries, previousSelection.country) !== undefined
  if (countries[0] && !isCountryAvailable) dispatch('common/SET_COUNTRY', [countries[0].id])
  void saveSelection(previousSelection)
}

export function selectCountry(countryId: Id) {
  const previousSelection = getSelection()
  dispatch('common/SET_COUNTRY', [countryId])
  void saveSelection(previousSelection)
}

export function selectLanguage(languageId: Id) {
  const previousSelection = getSelection()
  dispatch('common/SET_LANGUAGE', [languageId])
  void saveSelection(previousSelection)
}

// --- Changes that the user hasn't made in this tab ---

/**
 * For the layout of signed-in users. Keeps the list of countries up to date, and reloads the data if the company has
 * changed in the user's record, or if the user has selected something else in another tab.
 */
export function useCompanyAndLanguageWatcher() {
  watch(getCompanyCountries, (countries) => dispatch('common/SET_USER_COUNTRIES', [countries ?? []]), {
    immediate: true,
  })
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
  const removeListener = sharedSession.onChangeInOtherTab((previousValues) => {
    const hasNewSelection = selectionFields.some(
      // The country is `null` or empty if the company has no countries.
      (field) => field in previousValues && String(previousValues[field] ?? '') !== String(getter(`common/${field}`)),
    )
    if (hasNewSelection && !isSelecting) void withLoadingOverlay(reloadAndOpenHome, 'everywhere')
  })
  onBeforeUnmount(removeListener)
}
