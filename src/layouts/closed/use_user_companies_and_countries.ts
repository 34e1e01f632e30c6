import { computed } from 'vue'
import { translateServerText } from '@/texts'
import { useGetter } from '@/core/state'

/** Returns the companies and countries that the user can select. */
export function useUserCompaniesAndCountries() {
  const countries = useGetter('common/user_countries')
  return {
    companies: useGetter('common/user_clients'),
    selectedCompanyId: useGetter('common/id_user_client_selected'),
    countries: computed(() => countries.value.map(({ id, name }) => ({ id, name: translateServerText(name) }))),
    selectedCountryId: useGetter('common/id_user_client_country_selected'),
  }
}
