import type { Id, RegistrationSettings } from '@/api/records'
import { isFieldFilled, type ValidationError } from '@/shared/form/use_form_validation'
import type { Workplace } from './registration_request'

// The rules for the fields about the visitor's workplace. The server calls a chain "company".

type Settings = Partial<RegistrationSettings>

/**
 * Returns which fields the form has. There are three fields for the store. If a form has both lists of stores, the
 * visitor may use either of them.
 */
export function getVisibleWorkplaceFields({ fields, store_as_list }: Settings, { chain }: Workplace) {
  const hasStore = Boolean(fields?.store)
  const hasChain = Boolean(fields?.company)
  return {
    regionals: Boolean(fields?.regional),
    chain: hasChain,
    /** A search for stores in the country. */
    storeSearch: hasStore && !store_as_list && !hasChain,
    /** A list of all stores in the country. */
    storeListOfCountry: hasStore && Boolean(store_as_list),
    /** A list of the selected chain's stores. */
    storeListOfChain: hasChain && chain !== null,
  }
}

/** Returns the companies for which the selected store works, if the visitor selects a profile for each of them. */
export const getCompaniesWithProfile = ({ fields }: Settings, { store }: Workplace) =>
  fields?.store_profile ? (store?.clients ?? []) : []

/** Each company for which the store works has its own profile field. */
export const getProfileFieldName = (companyId: Id) => `profile_${companyId}`

/** Returns the validation errors by field name. */
export function getWorkplaceErrors(settings: Settings, workplace: Workplace): Record<string, ValidationError> {
  const { store, regional, regional_mandatory, company, company_mandatory } = settings.fields ?? {}
  // If the company has turned on the store, it is always mandatory, even without an asterisk.
  const isStoreMissing = store && !workplace.store
  // Without a list of the country's stores, the visitor has to select a chain first, and then one of its stores.
  const isChainMandatory = company_mandatory || (isStoreMissing && !settings.store_as_list)
  const errors: Record<string, ValidationError> = {
    country: workplace.country === null,
    regionals: regional && regional_mandatory && !workplace.regionals.length,
    chain: company && isChainMandatory && workplace.chain === null,
    store: isStoreMissing,
  }
  for (const { id, profiles } of getCompaniesWithProfile(settings, workplace)) {
    const isMandatory = store && Boolean(profiles?.length)
    errors[getProfileFieldName(id)] = isMandatory && !isFieldFilled(workplace.profiles[id])
  }
  return errors
}
