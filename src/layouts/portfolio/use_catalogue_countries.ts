import { LocalStorage } from 'quasar'
import { watch } from 'vue'
import { readPublicCatalogueCountries } from '@/api/public_catalogue'
import { dispatch, getter } from '@/core/state'
import type { CountryOption } from '@/core/state/modules/shared_between_screens'
import { useLatestRequest } from '@/shared/use_latest_request'
import { useCountrySelection } from './use_country_selection'

/**
 * Loads the countries of the public catalogue. Selects the visitor's country from the last visit or, if there is only
 * one country, this country. Call this in the layout: the pages load the courses of the selected country at once.
 */
export function useCatalogueCountries() {
  const storedCountry = LocalStorage.getItem<CountryOption>('stored_country')
  // If the visitor hasn't selected a country yet, Quasar returns the text "null".
  if (storedCountry?.value) dispatch('portfolio/SET_COUNTRY', [storedCountry])

  const { selectCountry } = useCountrySelection()
  const { data: countries, hasFailed, load: loadCountries } = useLatestRequest(readPublicCatalogueCountries)

  watch(countries, (newCountries = []) => {
    dispatch('portfolio/SET_COUNTRIES', [newCountries])
    const [firstCountry] = newCountries
    if (firstCountry && newCountries.length === 1) {
      selectCountry(firstCountry.id)
      return
    }
    const selectedId = getter('portfolio/country')?.value
    const isStillAvailable = newCountries.some(({ id }) => id === selectedId)
    if (!isStillAvailable) dispatch('portfolio/SET_COUNTRY', [null])
  })
  void loadCountries()

  return { countries, hasFailed, loadCountries }
}
