import { computed, type Ref, watch } from 'vue'
import type { Id } from '@/api/records'
import { isInvoiceAlreadyReported } from '@/api/reward_reports'
import { useLatestRequest } from '@/shared/use_latest_request'

/**
 * Checks whether a sale with the typed invoice number was already reported for the selected store.
 * If the user changes the number or the store, the result no longer counts.
 */
export function useInvoiceCheck(invoiceNumber: Ref<string>, storeId: Ref<Id | null>) {
  const { data: result, load } = useLatestRequest(async (checkedNumber: string, checkedStoreId: Id) => ({
    checkedNumber,
    checkedStoreId,
    isReported: await isInvoiceAlreadyReported(checkedNumber, checkedStoreId),
  }))
  const isInvoiceReported = computed(() => {
    const isSameNumber = result.value?.checkedNumber === invoiceNumber.value
    const isSameStore = result.value?.checkedStoreId === storeId.value
    return isSameNumber && isSameStore && Boolean(result.value?.isReported)
  })

  /** Asks the server. Returns whether the invoice was already reported. */
  async function checkInvoice() {
    if (invoiceNumber.value && storeId.value !== null) await load(invoiceNumber.value, storeId.value)
    return isInvoiceReported.value
  }
  // At once, because the form may start with the number and store of an unsent sale.
  watch(storeId, checkInvoice, { immediate: true })

  return { isInvoiceReported, checkInvoice }
}
