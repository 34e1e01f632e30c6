import { uid } from 'quasar'
import type { Id } from '@/api/records'
import type { PointsItemRecord, SaleReport } from '@/api/reward_reports'
import { type TextKey, t } from '@/texts'
import { isFieldFilled, type ValidationError } from '@/shared/form/use_form_validation'

/** The form values of one product in a sales report. */
export interface SoldProductFormValues {
  /**
   * Identifies the product in the form. The index isn't suitable, because it changes when the user
   * removes another product.
   */
  key: string
  brand: Id | null
  product_type: Id | null
  processor: Id | null
  product_code: string
  quantity: string
}

export type SoldProductField = Exclude<keyof SoldProductFormValues, 'key'>

export function createSoldProduct(): SoldProductFormValues {
  return { key: uid(), brand: null, product_type: null, processor: null, product_code: '', quantity: '' }
}

/** The fields in which the user selects an option. Each option earns points. */
export const soldProductSelectFields = [
  { name: 'brand', label: 'brand' },
  { name: 'product_type', label: 'product_type' },
  { name: 'processor', label: 'processor' },
] as const satisfies { name: SoldProductField; label: TextKey }[]

export type SoldProductOptions = Record<(typeof soldProductSelectFields)[number]['name'], PointsItemRecord[]>

/** Clears the selected options that no longer exist. The company may have removed them since the user began the report. */
export function clearRemovedOptions(soldProduct: SoldProductFormValues, options: SoldProductOptions) {
  for (const { name } of soldProductSelectFields) {
    const exists = options[name].some(({ id }) => id === soldProduct[name])
    if (!exists) soldProduct[name] = null
  }
}

/** Returns the quantity as a number, or 0 if the user hasn't typed a whole number. */
function parseQuantity({ quantity }: SoldProductFormValues) {
  const isWholeNumber = /^\d+$/.test(quantity.trim())
  return isWholeNumber ? Number(quantity) : 0
}

/**
 * The name of a product's field in the validation of the whole form, such as "quantity 2". It contains the key,
 * because all products have the same fields.
 */
export const getFieldNameInForm = (key: string, field: SoldProductField) => `${field} ${key}`

/** Returns the errors of a product's fields, by their names in the form. */
export function getSoldProductErrors(soldProduct: SoldProductFormValues): Record<string, ValidationError> {
  const { key, brand, product_type, processor, product_code } = soldProduct
  return {
    [getFieldNameInForm(key, 'brand')]: !isFieldFilled(brand),
    [getFieldNameInForm(key, 'product_type')]: !isFieldFilled(product_type),
    [getFieldNameInForm(key, 'processor')]: !isFieldFilled(processor),
    [getFieldNameInForm(key, 'product_code')]: !isFieldFilled(product_code),
    [getFieldNameInForm(key, 'quantity')]: parseQuantity(soldProduct) < 1 && t('enter_a_whole_number'),
  }
}

/** Returns the points that the user earns for this product: the points of all selected options, times the quantity. */
export function calculatePoints(soldProduct: SoldProductFormValues, options: SoldProductOptions) {
  let pointsPerItem = 0
  for (const { name } of soldProductSelectFields) {
    const selectedOption = options[name].find(({ id }) => id === soldProduct[name])
    pointsPerItem += selectedOption?.points ?? 0
  }
  return pointsPerItem * parseQuantity(soldProduct)
}

/** Converts the form values of a product without errors to the format of the request. */
export const toSaleReportProduct = (soldProduct: SoldProductFormValues): SaleReport['products'][number] => ({
  brand: soldProduct.brand!,
  // The server calls the processor "product".
  product: soldProduct.processor!,
  product_code: soldProduct.product_code.trim(),
  product_type: soldProduct.product_type!,
  quantity: parseQuantity(soldProduct),
})
