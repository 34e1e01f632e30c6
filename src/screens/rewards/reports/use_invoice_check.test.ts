import { expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { useInvoiceCheck } from './use_invoice_check'

vi.mock('@/api/reward_reports', () => ({
  isInvoiceAlreadyReported: async (number: string, storeId: number) => number === 'NF 1' && storeId === 7,
}))

it('an invoice that was already reported is recognised before the sale is sent, and another number is checked again', async () => {
  const [invoiceNumber, storeId] = [ref('NF 1'), ref(7)]
  const { isInvoiceReported, checkInvoice } = effectScope().run(() => useInvoiceCheck(invoiceNumber, storeId))!
  expect(await checkInvoice()).toBe(true)
  invoiceNumber.value = 'NF 2'
  expect(isInvoiceReported.value).toBe(false)
  expect(await checkInvoice()).toBe(false)
})
