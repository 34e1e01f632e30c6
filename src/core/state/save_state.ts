import { encryptedStorage } from './encrypted_storage'
import { savedModules, type State, store } from './store'

// Browsers limit the local storage to 5 MB. The settings of a thousand companies don't fit. Then only the selected
// company's settings are saved. They are needed at once after a page reload, for example to open the right page. The app
// then loads the others again (see `session/user_and_configuration.ts`).

/** Whether the settings of all companies don't fit. Stays true until the page is reloaded, so that saving stays fast. */
let isStorageTooSmall = false

/** Returns the state with the settings of the selected company only. */
function removeOtherCompanies({ params, ...otherModules }: State): State {
  const companies = (params!.clients ?? []) as { id: unknown }[]
  const selectedId = String(otherModules.common!.id_user_client_selected)
  return { ...otherModules, params: { ...params, clients: companies.filter(({ id }) => String(id) === selectedId) } }
}

/**
 * Saves the store in the local storage, but with the given state of the module `common`: the store's own state may
 * contain changes that other tabs must not get yet. Returns whether that was successful.
 */
export function saveState(common: Record<string, unknown>): boolean {
  const state: State = {}
  for (const name of savedModules) state[name] = store.state[name]!
  state.common = common
  if (!isStorageTooSmall) {
    if (encryptedStorage.write(state)) return true
    isStorageTooSmall = true
  }
  return encryptedStorage.write(removeOtherCompanies(state))
}
