import { LocalStorage } from 'quasar'
import { computed, ref, watch } from 'vue'
import { saveLocally } from '@/core/save_locally'
import { useSelectedCompany } from '@/session/selected_company'
import type { CatalogueConfig } from './catalogue_config'

/** The selected sort order of a list page. The local storage keeps the user's choice. */
export function useSortOrder({ kind, sortOrders = [], enrolmentSetting }: CatalogueConfig) {
  const company = useSelectedCompany()
  const storageKey = `order_by_${kind}`

  const lastChoice = sortOrders.find(({ value }) => value === LocalStorage.getItem(storageKey))
  /** `undefined` if the user can't sort this list. */
  const sortOrder = ref(lastChoice ?? sortOrders[0])
  watch(sortOrder, (newSortOrder) => saveLocally(storageKey, newSortOrder!.value))

  /** The sort orders that the user can choose. */
  const offeredSortOrders = computed(() => {
    const hasEnrolment = enrolmentSetting && company.value?.[enrolmentSetting]
    return sortOrders.filter(({ isAboutEnrolment }) => !isAboutEnrolment || hasEnrolment)
  })

  return { sortOrder, offeredSortOrders }
}
