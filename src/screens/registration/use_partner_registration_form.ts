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
import { getPasswordRule } from '@/shared/password/password_rule'
import { useLatestRequest } from '@/shared/use_latest_request'
import { getPasswordHintTextKey, getRepetitionError, showMissingFieldsError } from './common_form_rules'
import { getRegistrationFieldsByName } from './fields'
import { checkRegistrationNumber, type RegistrationNumberCheck } from './registration_number_check'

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
  const passwordHint = computed(() => t(getPasswordHintTextKey(settings.value.password_strong_level)))

  const fields = computed(() =>
    getRegistrationFieldsByName(fieldNames)
      .filter(({ name }) => name !== 'full_name' || fieldSettings.value.email_fields)
      .map((field) => ({
        ...field,
        isRequired: field.name !== 'register' && field.name !== 'full_name',
        hint: field.name === 'password' ? passwordHint.value : undefined,
      })),
  )

  // --- Checking the registration number ---

  /**
   * The number for which the app has filled in the visitor's name. Another check of this number doesn't change the
   * name, because the visitor may have corrected it.
   */
  let autofilledNumber = ''
  function autofillName({ number, fullName, error }: RegistrationNumberCheck) {
    if (fullName === undefined || number !== values.register || number === autofilledNumber) return
    values.full_name = fullName
    autofilledNumber = error ? '' : number
  }

  const { data: latestCheck, load: checkNumber } = useLatestRequest(async (number: string) => {
    const check = await checkRegistrationNumber(partnerSlug, number)
    autofillName(check)
    return check
  })
  /** Returns the error for the current number, or `undefined` if this number hasn't been checked yet. */
  const getNumberError = () => (latestCheck.value?.number === values.register ? latestCheck.value.error : undefined)

  let latestRequest = { number: '', promise: Promise.resolve() }
  /** Checks the current number, unless the partner has already accepted this number or is still checking it. */
  function checkCurrentNumber() {
    const number = values.register
    const needsCheck = number !== latestRequest.number || getNumberError()
    if (number && needsCheck) latestRequest = { number, promise: checkNumber(number) }
    return latestRequest.promise
  }

  const { markAsChanged, getVisibleError, validateForm } = useFormValidation<FieldName>(() => ({
    register: getNumberError(),
    email: !isFieldFilled(values.email) || getEmailError(values.email),
    email_confirm: !values.email_confirm || getRepetitionError(values.email_confirm, values.email),
    password: !getPasswordRule(settings.value.password_strong_level).isValid(values.password) && passwordHint.value,
    password_confirm: !values.password_confirm || getRepetitionError(values.password_confirm, values.password),
  }))

  // --- Creating the account ---

  /** Whether the server has refused to create the account. */
  const isRejected = ref(false)
  /** The tokens of the new account. If the sign-in after the registration fails, the next attempt uses them again. */
  let tokens: TokenResponse | undefined

  const createAccount = () =>
    createPartnerAccount(partnerSlug, {
      email: values.email.trim(),
      full_name: values.full_name,
      register: values.register,
      password: values.password,
      password_confirmation: values.password_confirm,
    })

  async function handleFailedRequest(error: unknown) {
    logError(error)
    if (getErrorResponse(error)) {
      isRejected.value = true
      return
    }
    // If the response was lost, the account may already exist. Then a new check of the number shows an error.
    if (values.register) await checkNumber(values.register)
    if (validateForm()) notify('negative', 'an_unexpected_error_has_occurred_try_again')
  }

  const save = () =>
    withLoadingOverlay(async () => {
      // The Enter key submits the form without a blur, so the number may still be unchecked. The
      // check also fills in the name.
      await checkCurrentNumber()
      if (!validateForm()) return showMissingFieldsError()
      try {
        tokens ??= await createAccount()
      } catch (error) {
        return handleFailedRequest(error)
      }
      await completeSignIn(tokens, { isNew: true })
    })

  return { values, fields, markAsChanged, getVisibleError, checkCurrentNumber, isRejected, save }
}
