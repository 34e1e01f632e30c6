import { computed, reactive } from 'vue'
import { $hasGtm, track } from '@/core/reporting/tag_manager'
import { isMobile } from '@/core/platform'
import { dispatch, getter, store } from '@/core/state'
import * as storeModules from '@/core/state/modules/filters'
import type { Choice } from '@/core/state/modules/filters'
import { useSelectedClient } from '@/session/selected_client'
import type { Catalogue } from './catalogue'
import { allOf, type FilterName, type Filters, type FilterSelect, isChosen, ofArea, selects } from './filters'

/** The filters as last applied; they stay in the store when the page is left. */
export function appliedFilters(kind: Catalogue['kind']): Filters {
  const stored = Object.entries(store.state[kind]).filter(([, value]) => value !== null)
  return { ...allOf(), ...Object.fromEntries(stored) }
}

/**
 * The choices that the filter controls show. Desktops take up all that was left; phones only the progress, which
 * other screens set before they lead here.
 */
export function useFilters(catalogue: Catalogue, onApply: () => void) {
  const client = useSelectedClient()
  const applied = appliedFilters(catalogue.kind)
  const filters = reactive<Filters>(isMobile ? { ...allOf(), progress: applied.progress } : applied)

  function save() {
    if ($hasGtm && filters.search) track({ event: 'search', searchTerm: filters.search, searchCategory: catalogue.searchCategory })
    const order = storeModules[catalogue.kind].actions!.SET_FILTERS as readonly FilterName[]
    dispatch(`${catalogue.kind}/SET_FILTERS`, order.map((name) => filters[name]) as never)
  }

  function apply() {
    save()
    onApply()
  }

  function clear() {
    Object.assign(filters, allOf())
    apply()
  }

  /** A tag belongs to an area, so another area starts without one. */
  function choose({ name }: FilterSelect, choice: Choice) {
    filters[name] = choice
    if (name === 'selected_areas') filters.selected_tags = allOf().selected_tags
  }

  const optionsOf = ({ list, ofArea: dependsOnArea }: FilterSelect) => {
    const entries = getter(`site_lists/${list}`)
    return dependsOnArea ? ofArea(entries, filters.selected_areas) : entries
  }

  save()

  return {
    filters, save, apply, clear, choose, optionsOf,
    selects: selects.filter(({ name }) => name in catalogue.query),
    toggles: computed(() => catalogue.toggles.filter(({ name }) => name !== 'subscription_type' || client.value?.[catalogue.subscriptionFlag])),
    hasChoice: computed(() => catalogue.marksFilter.some((name) => isChosen(name, filters))),
  }
}
