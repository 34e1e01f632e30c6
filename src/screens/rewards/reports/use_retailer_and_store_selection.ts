import { computed, shallowRef, watch } from 'vue'
import { readRetailerStores } from '@/api/reward_reports'
import type { Id, NamedRecord } from '@/api/records'
import { useLatestRequest } from '@/shared/use_latest_request'

export const toSelectOption = ({ id, name }: NamedRecord) => ({ value: id, label: name })

/**
 * The selected retailer and store. If the user selects another retailer, the store is cleared and
 * the new retailer's stores are loaded.
 */
export function useRetailerAndStoreSelection() {
  const retailerId = shallowRef<Id | null>(null)
  const storeId = shallowRef<Id | null>(null)
  const { data: stores, isLoading, hasFailed, load, reset } = useLatestRequest(readRetailerStores)
  const loadStores = async () => {
    if (retailerId.value === null) return
    await load(retailerId.value)
    // The sales report may have restored a store that the company has removed since then.
    const isRemoved = stores.value && !stores.value.some(({ id }) => id === storeId.value)
    if (isRemoved) storeId.value = null
  }

  function onRetailerChanged() {
    storeId.value = null
    reset()
    void loadStores()
  }
  // "sync", because the sales report restores an unsent form: first the retailer, and then the store.
  watch(retailerId, onRetailerChanged, { flush: 'sync' })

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
