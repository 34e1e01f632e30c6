import { computed, type Ref, watch } from 'vue'
import type { Id } from '@/api/records'
import { isInvoiceAlreadyReported } from '@/api/reward_reports'
import { useLatestRequest } from '@/shared/use_latest_request'

/** Checks whether a sale with the typed invoice number was already reported for the selected store. */
export function useInvoiceCheck(getInvoiceNumber: () => string, storeId: Ref<Id | null>) {
  const { data: latestCheck, load } = useLatestRequest(async (invoiceNumber: string, store: Id) => ({
    invoiceNumber,
    store,
    isReported: await isInvoiceAlreadyReported(invoiceNumber, store),
  }))
  /** The result of the latest check. `undefined` if the user has changed the number or the store since then. */
  const currentCheck = computed(() => {
    const check = latestCheck.value
    const isUpToDate = check?.invoiceNumber === getInvoiceNumber() && check.store === storeId.value
    return isUpToDate ? check : undefined
  })
  const isInvoiceChecked = computed(() => currentCheck.value !== undefined)
  const isInvoiceReported = computed(() => currentCheck.value?.isReported ?? false)

  /** Asks the server. Returns whether the invoice was already reported. */
  async function checkInvoice() {
    if (getInvoiceNumber() && storeId.value !== null) await load(getInvoiceNumber(), storeId.value)
    return isInvoiceReported.value
  }
  watch(storeId, checkInvoice)

  return { isInvoiceChecked, isInvoiceReported, checkInvoice }
}
