import type { AddressRecord, PhoneNumber, UserProfileRequest, UserProfileRecord } from '@/api/profile'
import type { Id } from '@/api/records'
import type { AddressFields } from '@/shared/form/address_mapping'
import { isFieldFilled } from '@/shared/form/use_form_validation'
import { type CompanyBranchOption, toCompanyBranchOption } from '@/shared/form/branch_option'

type Text = string | null

/** The form's phone fields, with the server's ids of the phone types. */
const phoneTypes = { commercial_phone: 1, home_phone: 2, mobile_phone: 3, whatsapp_phone: 4 } as const
type PhoneField = keyof typeof phoneTypes
const phoneFields = Object.keys(phoneTypes) as PhoneField[]

const emptyAddress = {
  address: '',
  number: '',
  complement: '',
  neighborhood: '',
  postal_code: '',
  city: '',
  state: '',
  country: '',
  lat: '',
  long: '',
} satisfies AddressFields

/** The values of the profile form. Each value stays exactly as the server sent it until the user edits it. */
export interface ProfileFormValues extends AddressFields, Record<PhoneField, string> {
  full_name: string
  profile: Text
  nickname: Text
  birthday: Text
  gender: Id | null
  marital_status: Id | null
  number_of_children: Id | null
  country_of_residence: Id | null
  document: Text
  register: Text
  register_2: Text
  is_handicapped: boolean | null
  handicap_description: Text
  email: string
  company_branches: CompanyBranchOption[]
}

/** Converts the profile from the server to the values of the form. */
export function toProfileFormValues({
  email,
  full_name,
  nick_name,
  user_profile,
  user_data,
}: UserProfileRecord): ProfileFormValues {
  const firstAddress = Object.entries(user_data.addresses?.[0] ?? {}).filter(([field]) => field in emptyAddress)
  const getPhone = (type: number) => user_data.phones?.find(({ phone_type }) => phone_type === type)?.phone ?? ''
  return {
    ...emptyAddress,
    ...Object.fromEntries(firstAddress),
    ...(Object.fromEntries(phoneFields.map((field) => [field, getPhone(phoneTypes[field])])) as Record<
      PhoneField,
      string
    >),
    full_name,
    email,
    profile: user_profile ?? null,
    nickname: nick_name ?? null,
    birthday: user_data.birthday ?? null,
    gender: user_data.gender ?? null,
    marital_status: user_data.marital_status ?? null,
    number_of_children: user_data.number_of_children ?? null,
    country_of_residence: user_data.document_country ?? null,
    document: user_data.document ?? null,
    register: user_data.register ?? null,
    register_2: user_data.register_2 ?? null,
    is_handicapped: user_data.is_handicapped ?? null,
    handicap_description: user_data.handicap_description ?? null,
    company_branches: (user_data.company_branches ?? []).map(toCompanyBranchOption),
  }
}

/**
 * Returns the phone numbers to save. The form shows only the first number of each type. Further
 * numbers stay unchanged.
 */
function getPhonesToSave(values: ProfileFormValues, loadedPhones: PhoneNumber[]): PhoneNumber[] {
  const findFirst = (type: number) => loadedPhones.find(({ phone_type }) => phone_type === type)
  const keptPhones = loadedPhones.flatMap((loadedPhone) => {
    const field = phoneFields.find((name) => phoneTypes[name] === loadedPhone.phone_type)
    const isInForm = field && loadedPhone === findFirst(loadedPhone.phone_type)
    if (!isInForm || values[field] === loadedPhone.phone) return [loadedPhone]
    return isFieldFilled(values[field]) ? [{ ...loadedPhone, phone: values[field] }] : []
  })
  const newPhones = phoneFields
    .filter((field) => isFieldFilled(values[field]) && !findFirst(phoneTypes[field]))
    .map((field) => ({ country_code: '', area_code: '', phone: values[field], phone_type: phoneTypes[field] }))
  return [...keptPhones, ...newPhones]
}

/** Returns the addresses to save. The form shows only the first address. Further addresses stay unchanged. */
function getAddressesToSave(
  values: ProfileFormValues,
  [firstAddress, ...otherAddresses]: AddressRecord[],
): AddressRecord[] {
  const formFields = (Object.keys(emptyAddress) as (keyof AddressFields)[]).map(
    (field) => [field, values[field]] as const,
  )
  if (firstAddress) {
    // Don't add empty fields to an address from the server.
    const changes = formFields.filter(([field, value]) => field in firstAddress || value !== '')
    return [{ ...firstAddress, ...Object.fromEntries(changes) }, ...otherAddresses]
  }
  const hasAddress = formFields.some(([, value]) => isFieldFilled(value))
  return hasAddress ? [{ address_id: '', ...Object.fromEntries(formFields) }] : []
}

/**
 * Returns the body of the request that saves the profile. Values that the user hasn't edited are
 * sent back exactly as they were loaded.
 */
export function toProfileRequest(
  values: ProfileFormValues,
  { user_data: loadedData }: UserProfileRecord,
): UserProfileRequest {
  const { email, full_name, number_of_children } = values
  // If the user clears the number of children, send 0. If the number was never filled in, don't send it.
  const emptyNumberOfChildren = isFieldFilled(loadedData.number_of_children) ? 0 : undefined
  return {
    email,
    full_name,
    user_data: {
      addresses: getAddressesToSave(values, loadedData.addresses ?? []),
      birthday: values.birthday ?? '',
      company_branches: values.company_branches.map(({ id }) => id),
      document: values.document,
      document_country_id: values.country_of_residence,
      gender: values.gender ?? undefined,
      marital_status: values.marital_status ?? undefined,
      is_handicapped: values.is_handicapped ?? undefined,
      handicap_description: values.handicap_description,
      nick_name: values.nickname,
      number_of_children: isFieldFilled(number_of_children) ? number_of_children! : emptyNumberOfChildren,
      phones: getPhonesToSave(values, loadedData.phones ?? []),
      register: values.register,
      register_2: values.register_2,
    },
  }
}
