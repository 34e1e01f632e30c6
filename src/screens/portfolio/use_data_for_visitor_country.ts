import { computed, watch } from 'vue'
import type { Id } from '@/api/records'
import { getter } from '@/core/state'
import { useLatestRequest } from '@/shared/use_latest_request'

/**
 * Loads data that depends on the country that the visitor has selected. Loads the data again when
 * the visitor selects another country.
 */
export function useDataForVisitorCountry<T>(readData: (countryId: Id) => Promise<T>) {
  const { load, ...request } = useLatestRequest(readData)
  const countryId = computed(() => getter('portfolio/country')?.value)
  const reload = () => {
    if (countryId.value !== undefined) void load(countryId.value)
  }
  watch(countryId, reload, { immediate: true })
  return { ...request, countryId, reload }
}
