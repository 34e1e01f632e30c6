import { computed, watch } from 'vue'
import type { Id } from '@/api/records'
import { getter } from '@/core/state'
import { useLatest } from '@/shared/use_latest'

/** What the catalogue has for the visitor's country; with another country it is asked for anew. */
export function useOfCountry<T>(read: (country: Id) => Promise<T>) {
  const { load, ...answer } = useLatest(read)
  const country = computed(() => getter('portfolio/country')?.value)
  const again = () => { if (country.value !== undefined) void load(country.value) }
  watch(country, again, { immediate: true })
  return { ...answer, country, again }
}
