import type { MessageKey } from '@/texts'
import type { RegistrationValues } from './registration_request'

/** One field of the form. The firm's setting `flag` shows it, `<flag>_mandatory` demands it and gives it a star. */
export interface FieldRow {
  name: keyof RegistrationValues
  label: MessageKey
  /** Where it isn't the field's own name. */
  flag?: string
  /** The setting that demands it, where that isn't the star's. */
  demandedBy?: string
  control?: 'choice' | 'date' | 'password'
  type?: 'email' | 'tel'
  isWide?: true
  /** Without a star. Whether it must be filled in is said elsewhere. */
  hasNoStar?: true
  /** Never demanded. */
  isOptional?: true
  autocomplete?: string
}

const address = { flag: 'address_fields' }

export const sections: { title: MessageKey; fields: FieldRow[] }[] = [
  {
    title: 'personal_information',
    fields: [
      { name: 'full_name', flag: 'name', label: 'name', isWide: true, autocomplete: 'name' },
      { name: 'email', flag: 'email_fields', label: 'email', type: 'email', autocomplete: 'email' },
      { name: 'email_confirm', flag: 'email_fields', label: 'email_confirm', type: 'email', autocomplete: 'email' },
      { name: 'password', flag: 'password_fields', label: 'password', control: 'password', hasNoStar: true, autocomplete: 'new-password' },
      { name: 'password_confirm', flag: 'password_fields', label: 'confirm_password', control: 'password', hasNoStar: true, autocomplete: 'new-password' },
      { name: 'user_country', label: 'country_of_residence', control: 'choice', isOptional: true },
      { name: 'document', label: 'document' },
      { name: 'register', label: 'register' },
      { name: 'register_2', label: 'tvrn_number' },
      { name: 'birthday', flag: 'birthday_year', demandedBy: 'birthday_mandatory', label: 'birthday_date', control: 'date' },
      { name: 'gender', label: 'gender', control: 'choice' },
      { name: 'is_handicapped', label: 'is_handicapped', control: 'choice', hasNoStar: true },
      { name: 'handicap_description', label: 'handicap_description', hasNoStar: true },
    ],
  },
  {
    title: 'contact_information',
    fields: [
      { name: 'phone_mobile', flag: 'mobile_phone_fields', label: 'mobile_phone', type: 'tel', autocomplete: 'tel' },
      { name: 'phone_whatsapp', flag: 'whatsapp_phone_fields', label: 'whatsapp', type: 'tel', autocomplete: 'tel' },
      { name: 'phone_commercial', flag: 'commercial_phone_fields', label: 'commercial_phone', type: 'tel', autocomplete: 'work tel' },
      { name: 'phone_residential', flag: 'residential_phone_fields', label: 'residential_phone', type: 'tel', autocomplete: 'home tel' },
    ],
  },
  {
    title: 'address',
    fields: [
      { name: 'address', ...address, label: 'address', isWide: true, autocomplete: 'address-line1' },
      { name: 'number', ...address, label: 'number', isOptional: true },
      { name: 'complement', ...address, label: 'complement', isOptional: true, autocomplete: 'address-line2' },
      { name: 'neighborhood', ...address, label: 'neighborhood', autocomplete: 'address-level3' },
      { name: 'postal_code', ...address, label: 'zip_code', autocomplete: 'postal-code' },
      { name: 'city', ...address, label: 'city', autocomplete: 'address-level2' },
      { name: 'state', ...address, label: 'state', autocomplete: 'address-level1' },
    ],
  },
]

/** All of them or none. */
export const wholeAddress = ['address', 'neighborhood', 'postal_code', 'city', 'state'] as const

const rows = new Map(sections.flatMap(({ fields }) => fields).map((row) => [row.name, row]))

/** For forms that ask for some of them, with rules of their own. */
export const fieldsNamed = <Name extends FieldRow['name']>(names: readonly Name[]) => names.map((name) => ({ ...rows.get(name)!, name }))
