import { computed, reactive, ref } from 'vue'
import { checkPartnerRegistrationNumber, createPartnerAccount } from '@/api/partners'
import { t } from '@/texts'
import { getErrorResponse, type TokenResponse } from '@/core/http'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { getter, useGetter } from '@/core/state'
import { completeSignIn } from '@/session/sign_in'
import { waitForTenantConfiguration } from '@/session/tenant_configuration'
import { getEmailError } from '@/shared/form/email_validation'
import { isFieldFilled, useFormValidation } from '@/shared/form/use_form_validation'
import { getPasswordRule } from '@/shared/password/password_rule'
import { useLatestRequest } from '@/shared/use_latest_request'
import { getPasswordHintTextKey, getRepetitionError, showMissingFieldsError } from './common_form_rules'
import { getRegistrationFieldsByName } from './fields'

const fieldNames = ['register', 'full_name', 'email', 'email_confirm', 'password', 'password_confirm'] as const
type FieldName = (typeof fieldNames)[number]

const tradePartners = ['academiazestrel', 'academiaquinlock']

/**
 * Returns the partner's URL for checking a registration number. If only another trade partner has a
 * URL, returns that URL.
 */
function getNumberCheckUrl(partnerSlug: string) {
  const partnerSettings = (getter('params/login_oauth2') ?? []).filter(({ slug }) => tradePartners.includes(slug))
  return (partnerSettings.find(({ slug }) => slug === partnerSlug) ?? partnerSettings[0])?.oauth_url
}

function getPartnerErrorMessage(error: unknown) {
  const response = getErrorResponse<{ owner?: string; messages?: string[] }>(error)
  if (!response) return t('an_unexpected_error_has_occurred_try_again')
  const { owner, messages } = response.data ?? {}
  return messages?.[0] ? [owner, messages[0]].filter(Boolean).join(' - ') : t('user_doesnt_have_access')
}

interface NumberCheck {
  /** The registration number that was checked. */
  number: string
  error?: string
  fullName?: string
}

/** Milliseconds to wait for the partner's response. After that, the visitor sees an error and can try again. */
const checkTimeout = 10_000
const rejectAfterTimeout = () =>
  new Promise<never>((_resolve, reject) =>
    setTimeout(() => reject(new Error('The partner has not responded in time.')), checkTimeout),
  )

/** Asks the partner whether the owner of this registration number may create an account. */
async function checkNumberWithPartner(partnerSlug: string, number: string): Promise<NumberCheck> {
  await waitForTenantConfiguration()
  const url = getNumberCheckUrl(partnerSlug)
  if (!url) return { number }
  try {
    const { first_access: canRegister, full_name } = await Promise.race([
      checkPartnerRegistrationNumber(url, number),
      rejectAfterTimeout(),
    ])
    if (canRegister) return { number, fullName: full_name ?? '' }
    return { number, fullName: '', error: t('user_is_already_registered_or_doesnt_have_access') }
  } catch (error) {
    logError(error)
    return { number, error: getPartnerErrorMessage(error) }
  }
}

/**
 * The registration form for visitors who have a registration number from a trade partner. The
 * number is in the field `register`.
 */
export function usePartnerRegistrationForm(partnerSlug: string) {
  const values = reactive<Record<FieldName, string>>({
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
   * The registration number for which the app has filled in the visitor's name. Checking this
   * number again doesn't change the name, because the visitor may have corrected it.
   */
  let autofilledNumber = ''
  const { data: latestCheck, load: checkNumber } = useLatestRequest(async (number: string) => {
    const check = await checkNumberWithPartner(partnerSlug, number)
    if (check.fullName !== undefined && values.register === number && number !== autofilledNumber) {
      values.full_name = check.fullName
      autofilledNumber = check.error ? '' : number
    }
    return check
  })
  /** Returns the error for the current number, or `undefined` if this number hasn't been checked yet. */
  const getNumberError = () => (latestCheck.value?.number === values.register ? latestCheck.value.error : undefined)

  let lastCheckedNumber = ''
  let pendingCheck = Promise.resolve()
  /** Checks the current number, unless the partner has already accepted this number or is still checking it. */
  function checkCurrentNumber() {
    const number = values.register
    if (number && (number !== lastCheckedNumber || getNumberError())) {
      lastCheckedNumber = number
      pendingCheck = checkNumber(number)
    }
    return pendingCheck
  }

  const { markAsChanged, getVisibleError, validateForm } = useFormValidation<FieldName>(() => ({
    register: getNumberError(),
    email: !isFieldFilled(values.email) || getEmailError(values.email),
    email_confirm: !values.email_confirm || getRepetitionError(values.email_confirm, values.email),
    password: !getPasswordRule(settings.value.password_strong_level).isValid(values.password) && passwordHint.value,
    password_confirm: !values.password_confirm || getRepetitionError(values.password_confirm, values.password),
  }))

  // --- Creating the account ---

  const isRejected = ref(false)
  /** The tokens of the new account. If the sign-in after the registration fails, the next attempt uses them again. */
  let tokens: TokenResponse | undefined

  const save = () =>
    withLoadingOverlay(async () => {
      // The Enter key submits the form without a blur, so the number may still be unchecked. The
      // check also fills in the name.
      await checkCurrentNumber()
      if (!validateForm()) return showMissingFieldsError()
      const { email, full_name, register, password, password_confirm } = values
      try {
        tokens ??= await createPartnerAccount(partnerSlug, {
          email: email.trim(),
          full_name,
          register,
          password,
          password_confirmation: password_confirm,
        })
      } catch (error) {
        logError(error)
        if (getErrorResponse(error)) return void (isRejected.value = true)
        // If the response was lost, the account may already exist. Then a new check of the number shows an error.
        if (register) await checkNumber(register)
        if (validateForm()) notify('negative', 'an_unexpected_error_has_occurred_try_again')
        return
      }
      await completeSignIn(tokens, { isNew: true })
    })

  return { values, fields, markAsChanged, getVisibleError, checkCurrentNumber, isRejected, save }
}
