import { computed, reactive, toRefs, watch } from 'vue'
import { readRetailerStores } from '@/api/reward_reports'
import type { Id, NamedRecord } from '@/api/records'
import { useLatestRequest } from '@/shared/use_latest_request'

export const toSelectOption = ({ id, name }: NamedRecord) => ({ value: id, label: name })

interface RetailerAndStore {
  retailerId: Id | null
  storeId: Id | null
}

/**
 * Loads the stores of the selected retailer. If the user selects another retailer, the store is cleared and the new
 * retailer's stores are loaded. Forms that restore unsent values pass a reactive object with them.
 */
export function useRetailerAndStoreSelection(
  selected: RetailerAndStore = reactive<RetailerAndStore>({ retailerId: null, storeId: null }),
) {
  const { retailerId, storeId } = toRefs(selected)
  const { data: stores, isLoading, hasFailed, load, reset } = useLatestRequest(readRetailerStores)
  const loadStores = async () => {
    if (retailerId.value === null) return
    await load(retailerId.value)
    // If the form has restored the store, the company may have removed it since then.
    const isRemoved = stores.value && !stores.value.some(({ id }) => id === storeId.value)
    if (isRemoved) storeId.value = null
  }

  void loadStores()

  watch(retailerId, () => {
    storeId.value = null
    reset()
    void loadStores()
  })

  return {
    retailerId,
    storeId,
    storeOptions: computed(() => (stores.value ?? []).map(toSelectOption)),
    isLoading,
    hasFailed,
    loadStores,
  }
}

export type RetailerAndStoreSelection = ReturnType<typeof useRetailerAndStoreSelection>
