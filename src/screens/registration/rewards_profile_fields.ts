import type { PartnerProgrammeRegistration } from '@/api/partners'
import type { Id } from '@/api/records'
import type { TextKey } from '@/texts'
import { emptyAddress } from '@/shared/form/address_mapping'
import { getRegistrationFieldsByName } from './fields'

// The personal data and the address in the form for the user's profile in the rewards programme.

/** Returns the initial values of the form: what the user has saved at an earlier visit. */
export const createRewardsProfileValues = (saved: PartnerProgrammeRegistration) => ({
  profile_id: saved.profile_id ?? (null as Id | null),
  full_name: saved.full_name ?? '',
  nick_name: saved.nick_name ?? '',
  email: saved.email ?? '',
  age_group_id: saved.age_group_id ?? (null as Id | null),
  phone: '',
  accepted_terms_and_conditions: Boolean(saved.accepted_terms_and_conditions),
  receive_email: Boolean(saved.receive_email),
  address: { id: '', ...emptyAddress, ...saved.address } as Record<string, unknown>,
})

interface PersonalField {
  name: 'full_name' | 'email' | 'nick_name' | 'age_group_id' | 'phone'
  label: TextKey
  control?: 'select'
  type?: 'tel'
  isRequired?: true
  readonly?: true
  autocomplete?: string
}

/** Name and e-mail address are read-only, because they belong to the user's account at the partner. */
export const personalFields: PersonalField[] = [
  { name: 'full_name', label: 'name', readonly: true },
  { name: 'email', label: 'email', readonly: true },
  { name: 'nick_name', label: 'store_nickname' },
  { name: 'age_group_id', label: 'age', control: 'select', isRequired: true },
  { name: 'phone', label: 'phone_number', type: 'tel', autocomplete: 'tel' },
]

interface AddressField {
  name: string
  label: TextKey
  isWide?: true
  isRequired: boolean
  autocomplete?: string
}

export const addressFields: AddressField[] = [
  ...getRegistrationFieldsByName([
    'address',
    'number',
    'complement',
    'neighborhood',
    'postal_code',
    'city',
    'state',
  ]).map((field) => ({ ...field, isRequired: field.name !== 'complement' })),
  { name: 'country', label: 'country', isWide: true, isRequired: true, autocomplete: 'country-name' },
]
