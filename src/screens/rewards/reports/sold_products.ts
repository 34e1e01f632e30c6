import type { Id } from '@/api/records'
import type { PointsItemRecord, SaleReport } from '@/api/reward_reports'
import type { TextKey } from '@/texts'

/** The form values of one product in a sales report. */
export interface SoldProductFormValues {
  /**
   * Identifies the product in the form. The index isn't suitable, because it changes when the user
   * removes another product.
   */
  key: number
  brand: Id | null
  product_type: Id | null
  /** The id of the processor. The server's field name is `product`. */
  product: Id | null
  product_code: string
  quantity: string
}

export type SoldProductFieldName = Exclude<keyof SoldProductFormValues, 'key'>

let lastKey = 0
export const createSoldProductFormValues = (): SoldProductFormValues => ({
  key: ++lastKey,
  brand: null,
  product_type: null,
  product: null,
  product_code: '',
  quantity: '',
})

/** The options for the select fields of a sold product. */
export type SoldProductSelectOptions = Record<'brand' | 'product_type' | 'product', PointsItemRecord[]>

export const soldProductSelectFields = [
  { name: 'brand', label: 'brand' },
  { name: 'product_type', label: 'product_type' },
  { name: 'product', label: 'processor' },
] as const satisfies { name: keyof SoldProductSelectOptions; label: TextKey }[]

/** Returns the quantity as a number, or 0 if the user hasn't typed a whole number. */
export const parseQuantity = ({ quantity }: SoldProductFormValues) =>
  /^\d+$/.test(quantity.trim()) ? Number(quantity) : 0

/** Returns the points that the user earns for this product: the points of all selected options, times the quantity. */
export function calculatePoints(soldProduct: SoldProductFormValues, options: SoldProductSelectOptions) {
  const pointsPerItem = soldProductSelectFields.reduce((sum, { name }) => {
    const selectedOption = options[name].find(({ id }) => id === soldProduct[name])
    return sum + (selectedOption?.points ?? 0)
  }, 0)
  return parseQuantity(soldProduct) * pointsPerItem
}

/** Converts the form values of a product to the format of the request. */
export const toSaleReportProduct = (soldProduct: SoldProductFormValues): SaleReport['products'][number] => ({
  brand: soldProduct.brand!,
  product: soldProduct.product!,
  product_code: soldProduct.product_code,
  product_type: soldProduct.product_type!,
  quantity: parseQuantity(soldProduct),
})
