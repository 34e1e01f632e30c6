import { expect, it } from 'vitest'
import type { Workplace } from './registration_request'
import { getVisibleWorkplaceFields, getWorkplaceErrors } from './workplace_rules'

const emptyWorkplace: Workplace = { country: 1, regionals: [], chain: null, store: null, profiles: {} }

it('the company’s settings decide how visitors select their store', () => {
  const getStoreFields = (fields: Record<string, boolean>, store_as_list: boolean, chain: number | null) =>
    Object.entries(getVisibleWorkplaceFields({ fields, store_as_list }, { ...emptyWorkplace, chain }))
      .filter(([name, isVisible]) => name.startsWith('store') && isVisible)
      .map(([name]) => name)

  expect(getStoreFields({}, true, null)).toEqual([])
  expect(getStoreFields({ store: true }, false, null)).toEqual(['storeSearch'])
  expect(getStoreFields({ store: true }, true, null)).toEqual(['storeListOfCountry'])
  // The stores of a chain appear after the visitor has selected the chain.
  expect(getStoreFields({ store: true, company: true }, false, null)).toEqual([])
  expect(getStoreFields({ store: true, company: true }, false, 1)).toEqual(['storeListOfChain'])
  expect(getStoreFields({ store: true, company: true }, true, 1)).toEqual(['storeListOfCountry', 'storeListOfChain'])
})

it('a profile is only mandatory in companies that have profiles', () => {
  const store = {
    id: 1,
    name: 'Aurora Rio',
    clients: [
      { id: 1, name: 'Aurora', profiles: [{ value: 1, label: 'Sales' }] },
      { id: 2, name: 'Norte', profiles: null },
    ],
  }
  const settings = { fields: { store: true, store_profile: true } }
  const errors = getWorkplaceErrors(settings, { ...emptyWorkplace, store })
  expect(Object.keys(errors).filter((name) => errors[name])).toEqual(['profile_1'])
  // Without a store, the store is mandatory, even if the settings don't say so.
  expect(getWorkplaceErrors(settings, emptyWorkplace).store).toBe(true)
})

it('visitors who have to select a chain before their store see an error for the chain', () => {
  const fields = { store: true, company: true }
  const getChainError = (store_as_list: boolean) => getWorkplaceErrors({ fields, store_as_list }, emptyWorkplace).chain
  expect(getChainError(false)).toBe(true)
  // In this form, visitors can also select the store from a list of all stores.
  expect(getChainError(true)).toBe(false)
})

it('workplace fields that the form doesn’t have aren’t mandatory', () => {
  const fields = { store_mandatory: true, regional_mandatory: true, company_mandatory: true, store_profile: true }
  expect(Object.values(getWorkplaceErrors({ fields }, emptyWorkplace)).filter(Boolean)).toEqual([])
})
