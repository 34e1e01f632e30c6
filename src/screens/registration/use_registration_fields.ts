import { computed, type Ref } from 'vue'
import type { RegistrationFormOptions } from '@/api/registration'
import { t, translateServerText } from '@/texts'
import { useGetter } from '@/core/state'
import { getEmailError } from '@/shared/form/email_validation'
import type { SelectOption } from '@/shared/form/select_options'
import { isFieldFilled, type ValidationError } from '@/shared/form/use_form_validation'
import { useUniqueFieldCheck } from '@/shared/form/use_unique_field_check'
import { getPasswordError, getRepetitionError } from './common_form_rules'
import {
  addressFieldsRequiredTogether,
  getFieldSettings,
  isAddressField,
  type RegistrationField,
  registrationFormSections,
} from './fields'
import { extractDigits, type RegistrationFormValues } from './registration_request'
import { useDocumentField } from './use_document_field'

type FieldName = RegistrationField['name']

/** What the company's settings don't decide about a field. */
interface FieldState {
  isVisible?: boolean
  isDisabled?: boolean
  options?: SelectOption[]
  mask?: string
}

/**
 * The fields about the visitor in the registration form: personal data, phone numbers and address. The company's
 * settings decide which of the fields in `registrationFormSections` are visible, and which are mandatory.
 */
export function useRegistrationFields(
  values: RegistrationFormValues,
  formOptions: Ref<RegistrationFormOptions | undefined>,
) {
  const fieldSettings = useGetter('params/register_fields')
  const settings = useGetter('params/register')

  const countries = computed(() =>
    (formOptions.value?.countries ?? []).map((country) => ({
      ...country,
      value: country.id,
      label: translateServerText(country.name),
    })),
  )
  const uniqueFields = useUniqueFieldCheck(values, 'registration')
  const documentField = useDocumentField(values, countries, uniqueFields)

  // --- The visible fields ---

  const genders = computed(() =>
    (formOptions.value?.genders ?? []).map(({ id, slug }) => ({ value: id, label: translateServerText(slug) })),
  )
  const yesAndNo = computed(() => [
    { value: true, label: t('yes') },
    { value: false, label: t('no') },
  ])

  /** The fields that have options, or that depend on another field. */
  const fieldStates = computed<Partial<Record<FieldName, FieldState>>>(() => ({
    user_country: { isVisible: documentField.needsCountryField.value, options: countries.value },
    document: { isDisabled: documentField.isWaitingForCountry.value, mask: documentField.mask.value },
    gender: { options: genders.value },
    is_handicapped: { options: yesAndNo.value },
    handicap_description: { isDisabled: !values.is_handicapped },
  }))

  const addState = (field: RegistrationField) => ({
    ...field,
    ...getFieldSettings(field, fieldSettings.value),
    ...fieldStates.value[field.name],
  })

  const sections = computed(() =>
    registrationFormSections
      .map(({ title, fields }) => ({ title, fields: fields.map(addState).filter(({ isVisible }) => isVisible) }))
      .filter(({ fields }) => fields.length),
  )

  // --- Validation ---

  /** Returns the error of a field's value. Empty mandatory fields are checked separately. */
  function getValueError(name: FieldName): ValidationError {
    switch (name) {
      case 'email':
        return uniqueFields.isTaken('email') || getEmailError(values.email)
      case 'email_confirm':
        return getRepetitionError(values.email_confirm, values.email)
      case 'password':
        return getPasswordError(values.password, settings.value.password_strong_level)
      case 'password_confirm':
        return !values.password_confirm || getRepetitionError(values.password_confirm, values.password)
      case 'user_country':
        // The document field is disabled until a country is selected. So if the document is mandatory, the country is too.
        return (
          documentField.isWaitingForCountry.value &&
          fieldSettings.value.document &&
          fieldSettings.value.document_mandatory
        )
      case 'document':
        return documentField.getError()
      case 'register':
        return uniqueFields.isTaken('register') && t('register_not_unique')
      case 'register_2':
        return uniqueFields.isTaken('register_2') && t('tvrn_number_not_unique')
      default:
        return undefined
    }
  }

  function isFilled({ name, type }: RegistrationField) {
    const value = values[name]
    if (type === 'tel') return extractDigits(String(value)) !== ''
    return isFieldFilled(value)
  }

  /** Returns the validation errors of the visible fields. */
  function getErrors() {
    const errors: Partial<Record<FieldName, ValidationError>> = {}
    const isAddressEmpty = addressFieldsRequiredTogether.every((name) => !isFieldFilled(values[name]))
    for (const field of sections.value.flatMap(({ fields }) => fields)) {
      // The visitor may also leave the address empty. But once a part of the address is filled in, the rest is mandatory.
      const canBeEmpty = !field.isMandatory || field.isDisabled || (isAddressField(field) && isAddressEmpty)
      const isMissing = !canBeEmpty && !isFilled(field)
      errors[field.name] = getValueError(field.name) || (isMissing && t('fill_in_this_field'))
    }
    return errors
  }

  return { countries, documentField, sections, uniqueFields, getErrors }
}
