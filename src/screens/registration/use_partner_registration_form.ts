import { computed, reactive, ref } from 'vue'
import { createPartnerAccount } from '@/api/partners'
import { t } from '@/texts'
import { getErrorResponse, type TokenResponse } from '@/core/http'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { useGetter } from '@/core/state'
import { completeSignIn } from '@/session/sign_in'
import { getEmailError } from '@/shared/form/email_validation'
import { isFieldFilled, useFormValidation } from '@/shared/form/use_form_validation'
import {
  getPasswordError,
  getPasswordHintTextKey,
  getRepetitionError,
  showMissingFieldsError,
} from './common_form_rules'
import { getRegistrationFieldsByName } from './fields'
import { useRegistrationNumberCheck } from './use_registration_number_check'

const fieldNames = ['register', 'full_name', 'email', 'email_confirm', 'password', 'password_confirm'] as const
type FieldName = (typeof fieldNames)[number]

/** The registration form for visitors who have a registration number from a trade partner. */
export function usePartnerRegistrationForm(partnerSlug: string) {
  const values = reactive<Record<FieldName, string>>({
    /** The registration number. */
    register: '',
    full_name: '',
    email: '',
    email_confirm: '',
    password: '',
    password_confirm: '',
  })
  const fieldSettings = useGetter('params/register_fields')
  const settings = useGetter('params/register')
  const requiredStrength = computed(() => settings.value.password_strong_level)

  const fields = computed(() =>
    getRegistrationFieldsByName(fieldNames)
      // In this form, the setting of the e-mail fields also shows the name field.
      .filter(({ name }) => name !== 'full_name' || fieldSettings.value.email_fields)
      .map((field) => ({
        ...field,
        isRequired: field.name !== 'register' && field.name !== 'full_name',
        hint: field.name === 'password' ? t(getPasswordHintTextKey(requiredStrength.value)) : undefined,
      })),
  )

  // --- Validation ---

  const { getNumberError, checkNumber, checkNumberAgain } = useRegistrationNumberCheck(partnerSlug, values)

  const { markAsChanged, getVisibleError, validateForm } = useFormValidation<FieldName>(() => ({
    register: getNumberError(),
    email: !isFieldFilled(values.email) || getEmailError(values.email),
    email_confirm: !values.email_confirm || getRepetitionError(values.email_confirm, values.email),
    password: getPasswordError(values.password, requiredStrength.value),
    password_confirm: !values.password_confirm || getRepetitionError(values.password_confirm, values.password),
  }))

  // --- Creating the account ---

  /** Whether the server has refused to create the account. */
  const isRejected = ref(false)
  /**
   * The tokens of the new account. If the sign-in after the registration fails and the visitor saves the form again,
   * the account already exists. So the next attempt only signs in with these tokens.
   */
  let newAccountTokens: TokenResponse | undefined

  const createAccount = () =>
    createPartnerAccount(partnerSlug, {
      email: values.email.trim(),
      // Phone keyboards add a space after a suggested word. To close the account, the user has to type exactly this name.
      full_name: values.full_name.trim(),
      register: values.register,
      password: values.password,
      password_confirmation: values.password_confirm,
    })

  async function handleFailedRequest(error: unknown) {
    logError(error)
    const hasServerResponded = Boolean(getErrorResponse(error))
    if (hasServerResponded) {
      isRejected.value = true
      return
    }
    // If the response was lost, the account may already exist. Then a new check of the number shows an error.
    await checkNumberAgain()
    if (validateForm()) notify('negative', 'an_unexpected_error_has_occurred_try_again')
  }

  const save = () =>
    withLoadingOverlay(async () => {
      // The Enter key submits the form without a blur, so the number may still be unchecked.
      await checkNumber()
      if (!validateForm()) return showMissingFieldsError()
      try {
        if (!newAccountTokens) newAccountTokens = await createAccount()
      } catch (error) {
        return handleFailedRequest(error)
      }
      await completeSignIn(newAccountTokens, { isNew: true })
    })

  return { values, fields, markAsChanged, getVisibleError, checkNumber, isRejected, save }
}
