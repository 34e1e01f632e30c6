import { computed } from 'vue'
import { translateServerText } from '@/texts'
import { dispatch, useGetter } from '@/core/state'
import type { Id } from '@/api/records'

/** Returns the countries that visitors can select, with translated names, and the selected country. */
export function useCountrySelection() {
  const countryRecords = useGetter('portfolio/countries')
  const selectedOption = useGetter('portfolio/country')

  const countries = computed(() =>
    countryRecords.value.map(({ id, name }) => ({ id, name: translateServerText(name) })),
  )
  const country = computed(() => countries.value.find(({ id }) => id === selectedOption.value?.value))

  function selectCountry(countryId: Id) {
    const selected = countries.value.find(({ id }) => id === countryId)
    if (selected) dispatch('portfolio/SET_COUNTRY', [{ label: selected.name, value: selected.id }])
  }

  return { countries, country, selectCountry }
}
