import { nextTick, watch } from 'vue'
import { postSelection } from '@/api/session'
import { $eventBus } from '@/core/event_bus'
import { notify } from '@/core/notify'
import { withOverlay } from '@/core/overlay'
import { isMobile } from '@/core/platform'
import { logFailure } from '@/core/reporting/log_failure'
import { router } from '@/core/router'
import { dispatch, getter, resetFilters, useGetter } from '@/core/state'
import type { Id } from '@/api/records'

// The firm, the country and the language that the learner works in. A choice shows at once; then the
// server is told, and all data that depends on it is loaded again.

interface Selection {
  client: Id
  country: Id
  language: Id
}

const currentSelection = (): Selection => ({
  client: getter('common/id_user_client_selected'),
  country: getter('common/id_user_client_country_selected'),
  language: getter('common/id_user_language_selected'),
})

/** Ids come as numbers and as texts. */
const withId = <T extends { id: Id }>(records: T[], wanted: Id) => records.find(({ id }) => String(id) === String(wanted))

const ownCountries = () => withId(getter('common/user_clients'), getter('common/id_user_client_selected'))?.countries

let isPending = false

/** Whether the server may still refuse what was chosen, and it go back. */
export const isSelectionPending = () => isPending

/** What the server refused must not go on being shown: it still answers for the selection before. */
function putBack({ client, country, language }: Selection) {
  dispatch('common/SET_CLIENT', [client])
  dispatch('common/SET_COUNTRY', [country])
  dispatch('common/SET_LANGUAGE', [language])
  return nextTick()
}

const storeSelection = (before: Selection) => withOverlay(async () => {
  isPending = true
  try {
    await postSelection(currentSelection())
  } catch (error) {
    logFailure(error)
    if (!getter('common/access_token')) return
    notify('negative', 'an_unexpected_error_has_occurred_try_again')
    return await putBack(before)
  } finally {
    isPending = false
  }
  if (getter('common/id_user_client_selected') !== before.client) resetFilters()
  $eventBus.emit('getAll', [])
  if (!isMobile) return
  if (router.currentRoute.value.name === 'home') $eventBus.emit('reloadHome', [])
  else await router.replace({ name: 'home' })
})

/** The change itself is all there is to do: `useClientChanges` follows it. */
export const chooseClient = (id: Id) => dispatch('common/SET_CLIENT', [id])

export function chooseCountry(id: Id) {
  const before = currentSelection()
  dispatch('common/SET_COUNTRY', [id])
  void storeSelection(before)
}

export function chooseLanguage(id: Id) {
  const before = currentSelection()
  dispatch('common/SET_LANGUAGE', [id])
  void storeSelection(before)
}

/** Keeps countries and filters in step with the selected firm, whoever changes it, and tells the server. For the logged-in frame. */
export function useClientChanges() {
  watch(ownCountries, (countries) => countries && dispatch('common/SET_USER_COUNTRIES', [countries]), { immediate: true })

  watch(useGetter('common/id_user_client_selected'), (_, client) => {
    const countries = ownCountries()
    if (isPending || !countries) return
    const before = { ...currentSelection(), client }
    if (countries[0] && !withId(countries, before.country)) dispatch('common/SET_COUNTRY', [countries[0].id])
    void storeSelection(before)
  })
}
