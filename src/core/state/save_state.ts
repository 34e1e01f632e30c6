import { encryptedStorage } from './encrypted_storage'
import { savedModules, type State, store } from './store'

// Browsers limit the local storage to 5 MB. For very large customers, the state doesn't fit. Then the app saves less of it,
// and loads the missing data again after a page reload (see `session/user_and_configuration.ts`). The session itself is
// always saved. Otherwise, the user would be signed in again after signing out and reloading the page.

/**
 * Removes the settings of all companies except the selected one. The selected company's settings are needed at once after
 * a page reload, for example to open the right page.
 */
function removeOtherCompanies({ params, ...otherModules }: State): State {
  const companies = (params!.clients ?? []) as { id: unknown }[]
  const selectedId = String(otherModules.common!.id_user_client_selected)
  return { ...otherModules, params: { ...params, clients: companies.filter(({ id }) => String(id) === selectedId) } }
}

/** Also removes the options of forms and filters. */
function removeOtherCompaniesAndOptions(state: State): State {
  const { site_lists: _, ...otherModules } = removeOtherCompanies(state)
  return otherModules
}

/** What to save, from the whole state to the smallest part. */
const statesToSave = [(state: State) => state, removeOtherCompanies, removeOtherCompaniesAndOptions]

/**
 * The first entry of `statesToSave` that may fit. Larger ones aren't tried again until the page is reloaded, so that saving
 * stays fast.
 */
let firstFittingEntry = 0

/**
 * Saves the store in the local storage, but with the given state of the module `common`: the store's own state may
 * contain changes that other tabs must not get yet. Returns whether that was successful.
 */
export function saveState(common: Record<string, unknown>): boolean {
  const state: State = {}
  for (const name of savedModules) state[name] = store.state[name]!
  state.common = common
  while (!encryptedStorage.write(statesToSave[firstFittingEntry]!(state))) {
    if (firstFittingEntry === statesToSave.length - 1) return false
    firstFittingEntry += 1
  }
  return true
}
