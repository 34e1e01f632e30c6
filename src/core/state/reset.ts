import { catalogueFilterModules } from './modules/filters'
import { modules, modulesKeptAtSignIn, type ModuleName, store } from './store'

/** Removes the data of the previous user from the store. */
export function resetStateOfPreviousUser() {
  const newState = { ...store.state }
  for (const name of Object.keys(modules) as ModuleName[])
    if (!modulesKeptAtSignIn.includes(name)) newState[name] = modules[name].state()
  store.replaceState(newState)
}

/** Resets all filters and the podcast playlist, because their ids belong to the company that was selected before. */
export function resetAllFilters() {
  for (const [name, { state, actions }] of Object.entries(catalogueFilterModules)) {
    const initialState: Record<string, unknown> = state()
    // `SET_FILTERS` is the list of fields that this action sets.
    const initialFilters = actions.SET_FILTERS.map((field) => initialState[field])
    void store.dispatch(`${name}/SET_FILTERS`, initialFilters)
  }
  void store.dispatch('podcasts/SET_PLAYLIST', [[]])
  void store.dispatch('faq/SET_CATEGORY', ['all'])
}
