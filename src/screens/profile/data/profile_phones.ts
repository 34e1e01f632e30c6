import type { PhoneNumber } from '@/api/profile'
import { isFieldFilled } from '@/shared/form/use_form_validation'

// The phone numbers in the profile form. The server sends a list of numbers, which may contain several numbers of the same
// type. The form has one field for each type, and shows the first number of this type.

/** The form's phone fields, with the server's ids of the phone types. */
const phoneTypes = { commercial_phone: 1, home_phone: 2, mobile_phone: 3, whatsapp_phone: 4 } as const
type PhoneField = keyof typeof phoneTypes
const phoneFields = Object.keys(phoneTypes) as PhoneField[]

export type PhoneFieldValues = Record<PhoneField, string>

/** Returns the phone number that the form shows in this field. */
const findPhone = (phones: PhoneNumber[], field: PhoneField) =>
  phones.find(({ phone_type }) => phone_type === phoneTypes[field])

/** Returns the values of the phone fields. */
export const toPhoneFieldValues = (phones: PhoneNumber[]): PhoneFieldValues => ({
  commercial_phone: findPhone(phones, 'commercial_phone')?.phone ?? '',
  home_phone: findPhone(phones, 'home_phone')?.phone ?? '',
  mobile_phone: findPhone(phones, 'mobile_phone')?.phone ?? '',
  whatsapp_phone: findPhone(phones, 'whatsapp_phone')?.phone ?? '',
})

/** Returns the phone numbers to save. Numbers that the form doesn't show stay unchanged. */
export function getPhonesToSave(values: PhoneFieldValues, loadedPhones: PhoneNumber[]): PhoneNumber[] {
  const phones = [...loadedPhones]
  for (const field of phoneFields) {
    const phone = values[field]
    const isFilled = isFieldFilled(phone)
    const loadedPhone = findPhone(loadedPhones, field)

    if (!loadedPhone) {
      if (isFilled) phones.push({ country_code: '', area_code: '', phone, phone_type: phoneTypes[field] })
    } else if (phone !== loadedPhone.phone) {
      const position = phones.indexOf(loadedPhone)
      if (isFilled) phones[position] = { ...loadedPhone, phone }
      else phones.splice(position, 1)
    }
  }
  return phones
}
