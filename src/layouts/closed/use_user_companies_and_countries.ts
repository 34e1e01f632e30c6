import { computed } from 'vue'
import { translateServerText } from '@/texts'
import { useGetter } from '@/core/state'

/** Returns the companies and countries that the user can select, and the ids of the selected company and country. */
export function useUserCompaniesAndCountries() {
  const countries = useGetter('common/user_countries')
  return {
    companies: useGetter('common/user_clients'),
    company: useGetter('common/id_user_client_selected'),
    countries: computed(() => countries.value.map(({ id, name }) => ({ id, name: translateServerText(name) }))),
    country: useGetter('common/id_user_client_country_selected'),
  }
}
