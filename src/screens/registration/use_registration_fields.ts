import { computed, type Ref } from 'vue'
import type { RegistrationFormOptions } from '@/api/registration'
import { t, translateServerText } from '@/texts'
import { stripIdentityNumberPunctuation } from '@/core/helpers/document_masks'
import { useGetter } from '@/core/state'
import { getEmailError } from '@/shared/form/email_validation'
import { getIdentityDocumentError } from '@/shared/form/identity_document_error'
import type { SelectOption } from '@/shared/form/select_options'
import { isFieldFilled, type ValidationError } from '@/shared/form/use_form_validation'
import { useIdentityDocumentMask } from '@/shared/form/use_identity_document_mask'
import { useUniqueFieldCheck } from '@/shared/form/use_unique_field_check'
import { getPasswordRule } from '@/shared/password/password_rule'
import { getPasswordHintTextKey, getRepetitionError } from './common_form_rules'
import { addressFieldsRequiredTogether, type RegistrationField, registrationFormSections } from './fields'
import { extractDigits, type RegistrationFormValues } from './registration_request'

type FieldName = RegistrationField['name']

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

  // --- Options of the select fields ---

  const countries = computed(() =>
    (formOptions.value?.countries ?? []).map((country) => ({
      ...country,
      value: country.id,
      label: translateServerText(country.name),
    })),
  )
  const selectOptions = computed<Partial<Record<FieldName, SelectOption[]>>>(() => ({
    user_country: countries.value,
    gender: (formOptions.value?.genders ?? []).map(({ id, slug }) => ({ value: id, label: translateServerText(slug) })),
    is_handicapped: [
      { value: true, label: t('yes') },
      { value: false, label: t('no') },
    ],
  }))

  // --- The identity document, whose format depends on the country ---

  const usesDocumentMask = computed(() => Boolean(settings.value.use_document_mask))
  const country = computed(() => countries.value.find(({ id }) => id === values.user_country))
  const documentMask = useIdentityDocumentMask(values, country, usesDocumentMask)

  /**
   * If the field had no input mask while the visitor typed the document number, the number may contain punctuation.
   * In countries without a mask, the punctuation may be part of the number.
   */
  function removeDocumentPunctuation() {
    const hasCountryWithoutMask = documentMask.value === ''
    if (!hasCountryWithoutMask) values.document = stripIdentityNumberPunctuation(values.document)
  }

  // --- Visible, disabled and mandatory fields ---

  function isVisible({ name, setting = name }: RegistrationField) {
    // The country is only needed for the document mask. If there is only one country, it is selected automatically.
    if (name === 'user_country') return usesDocumentMask.value && countries.value.length > 1
    return Boolean(fieldSettings.value[setting])
  }

  /** Some fields are disabled until another field is filled in. */
  function isDisabled(name: FieldName) {
    if (name === 'document') return usesDocumentMask.value && !country.value
    if (name === 'handicap_description') return !values.is_handicapped
    return false
  }

  function isMandatory({
    name,
    setting = name,
    mandatorySetting = `${setting}_mandatory`,
    isOptional,
  }: RegistrationField) {
    if (isOptional || isDisabled(name) || !fieldSettings.value[mandatorySetting]) return false
    const isAddressField = setting === 'address_fields'
    return !isAddressField || addressFieldsRequiredTogether.some((addressField) => isFieldFilled(values[addressField]))
  }

  const hasAsterisk = ({ name, setting = name, hasNoAsterisk, isOptional }: RegistrationField) =>
    !hasNoAsterisk && !isOptional && Boolean(fieldSettings.value[`${setting}_mandatory`])

  const sections = computed(() =>
    registrationFormSections
      .map(({ title, fields }) => ({
        title,
        fields: fields.filter(isVisible).map((field) => ({
          ...field,
          options: selectOptions.value[field.name],
          mask: field.name === 'document' ? documentMask.value : undefined,
          isDisabled: isDisabled(field.name),
          hasAsterisk: hasAsterisk(field),
        })),
      }))
      .filter(({ fields }) => fields.length),
  )

  // --- Validation ---

  const uniqueFields = useUniqueFieldCheck(values, 'registration')
  const isEmailTaken = computed(() => uniqueFields.isTaken('email'))

  /** Validates the value of a field. `getFieldError` checks whether a mandatory field is empty. */
  function getValueError(name: FieldName): ValidationError {
    const passwordStrength = settings.value.password_strong_level
    switch (name) {
      case 'email':
        return isEmailTaken.value || getEmailError(values.email)
      case 'email_confirm':
        return getRepetitionError(values.email_confirm, values.email)
      case 'password':
        return (
          !getPasswordRule(passwordStrength).isValid(values.password) && t(getPasswordHintTextKey(passwordStrength))
        )
      case 'password_confirm':
        return !values.password_confirm || getRepetitionError(values.password_confirm, values.password)
      case 'user_country':
        // Without a country, the document field is disabled. So if the document is mandatory, the country is too.
        return isDisabled('document') && fieldSettings.value.document && fieldSettings.value.document_mandatory
      case 'document':
        return getIdentityDocumentError(values.document, uniqueFields, country.value, usesDocumentMask.value)
      case 'register':
        return uniqueFields.isTaken('register') && t('register_not_unique')
      case 'register_2':
        return uniqueFields.isTaken('register_2') && t('tvrn_number_not_unique')
      default:
        return undefined
    }
  }

  function getFieldError(field: RegistrationField): ValidationError {
    const value = values[field.name]
    const isFilled = isFieldFilled(field.type === 'tel' ? extractDigits(String(value)) : value)
    return getValueError(field.name) || (isMandatory(field) && !isFilled && t('fill_in_this_field'))
  }

  /** Returns the validation errors of the visible fields. */
  const getErrors = () =>
    Object.fromEntries(
      sections.value.flatMap(({ fields }) => fields).map((field) => [field.name, getFieldError(field)]),
    )

  return { countries, sections, uniqueFields, isEmailTaken, removeDocumentPunctuation, getErrors }
}
