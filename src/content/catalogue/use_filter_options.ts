import { reactive } from 'vue'
import type { FormOption, Id } from '@/api/records'
import { attempt } from '@/core/attempt'
import { getter } from '@/core/state'
import type { FilterOption } from '@/core/state/modules/filters'
import type { FilterSelectConfig } from './catalogue_config'

function belongsToArea(option: FormOption, area: FilterOption | null) {
  const areas = option.areas as { id: Id }[] | undefined
  return areas?.some(({ id }) => String(id) === String(area?.value))
}

/** The options of the filters with a select field. They come from the store, or are loaded from the server. */
export function useFilterOptions(selects: FilterSelectConfig[], getSelectedArea: () => FilterOption | null) {
  const loadedOptions = reactive<Partial<Record<FilterSelectConfig['name'], FilterOption[]>>>({})

  /** Loads the options of a filter, unless they are in the store. */
  async function loadOptions({ name, options }: FilterSelectConfig) {
    if (typeof options !== 'function') return
    await attempt(async () => {
      loadedOptions[name] = await options()
    })
  }
  selects.forEach(loadOptions)

  function getOptions({ name, options, dependsOnArea }: FilterSelectConfig): FilterOption[] {
    if (typeof options === 'function') return loadedOptions[name] ?? []
    const storedOptions = getter(`site_lists/${options}`)
    // The list of file extensions contains strings instead of records.
    if (typeof storedOptions[0] === 'string')
      return storedOptions.map((option) => ({ value: String(option), label: String(option) }))
    if (dependsOnArea !== 'optionsOfArea') return storedOptions as FilterOption[]
    const area = getSelectedArea()
    return storedOptions.filter((option) => belongsToArea(option, area)) as FilterOption[]
  }

  return { loadOptions, getOptions }
}
