import { checkPartnerRegistrationNumber } from '@/api/partners'
import { t } from '@/texts'
import { getErrorResponse } from '@/core/http'
import { logError } from '@/core/reporting/log_error'
import { getter } from '@/core/state'
import { waitForTenantConfiguration } from '@/session/tenant_configuration'
import { useLatestRequest } from '@/shared/use_latest_request'

// A trade partner knows its sellers by a registration number. Only these sellers may create an account.

// --- Asking the partner ---

interface CheckResult {
  /** The number that was checked. */
  number: string
  /** Why the visitor can't register with this number. */
  error?: string
  /**
   * The new text of the name field: the visitor's name, or an empty text if the visitor can't register. If the check
   * itself has failed, this is `undefined`, and the field keeps its text.
   */
  fullName?: string
}

const tradePartnerSlugs = ['academiazestrel', 'academiaquinlock']

/** Returns the partner's URL for the check. If only another trade partner has a URL, returns that URL. */
function getCheckUrl(partnerSlug: string) {
  const partners = (getter('params/login_oauth2') ?? []).filter(({ slug }) => tradePartnerSlugs.includes(slug))
  const partner = partners.find(({ slug }) => slug === partnerSlug) ?? partners[0]
  return partner?.oauth_url
}

/** Milliseconds to wait for the partner's response. After that, the visitor sees an error and can try again. */
const timeout = 10_000
const rejectAfterTimeout = () =>
  new Promise<never>((_resolve, reject) =>
    setTimeout(() => reject(new Error('The partner has not responded in time.')), timeout),
  )

function getErrorMessage(error: unknown) {
  const response = getErrorResponse<{ owner?: string; messages?: string[] }>(error)
  if (!response) return t('an_unexpected_error_has_occurred_try_again')
  const { owner, messages } = response.data ?? {}
  const message = messages?.[0]
  if (!message) return t('user_doesnt_have_access')
  return owner ? `${owner} - ${message}` : message
}

/** Asks the partner whether the visitor with this registration number may create an account. */
async function checkRegistrationNumber(partnerSlug: string, number: string): Promise<CheckResult> {
  await waitForTenantConfiguration()
  const url = getCheckUrl(partnerSlug)
  if (!url) return { number }
  try {
    const response = await Promise.race([checkPartnerRegistrationNumber(url, number), rejectAfterTimeout()])
    if (response.first_access) return { number, fullName: response.full_name ?? '' }
    return { number, fullName: '', error: t('user_is_already_registered_or_doesnt_have_access') }
  } catch (error) {
    logError(error)
    return { number, error: getErrorMessage(error) }
  }
}

// --- The fields of the form ---

/**
 * Checks the registration number (`values.register`) while the visitor fills in the form, and fills in the visitor's
 * name, which the partner knows.
 */
export function useRegistrationNumberCheck(partnerSlug: string, values: { register: string; full_name: string }) {
  /** The last number that the partner has accepted. */
  let acceptedNumber = ''

  function fillInName({ number, fullName, error }: CheckResult) {
    if (fullName === undefined) return
    const hasNumberChanged = number !== values.register
    // The visitor may have corrected the name since this number was accepted. So another check doesn't change the name.
    const wasAcceptedBefore = number === acceptedNumber
    if (hasNumberChanged || wasAcceptedBefore) return
    values.full_name = fullName
    acceptedNumber = error ? '' : number
  }

  const { data: latestResult, load } = useLatestRequest(async (number: string) => {
    const result = await checkRegistrationNumber(partnerSlug, number)
    fillInName(result)
    return result
  })

  /** Returns the error for the current number. Returns none until this number has been checked. */
  function getNumberError() {
    const isChecked = latestResult.value?.number === values.register
    return isChecked ? latestResult.value?.error : undefined
  }

  let latestRequest = { number: '', promise: Promise.resolve() }

  /** Checks the current number, also if it has been checked before. */
  function checkNumberAgain() {
    const number = values.register
    if (number) latestRequest = { number, promise: load(number) }
    return latestRequest.promise
  }

  /**
   * Checks the current number, unless the partner has already accepted it. If the check of this number is still
   * running, waits for its result instead.
   */
  function checkNumber() {
    // A copied number may end with a space. The partner wouldn't find it.
    values.register = values.register.trim()
    const isNewNumber = values.register !== latestRequest.number
    const hasError = Boolean(getNumberError())
    return isNewNumber || hasError ? checkNumberAgain() : latestRequest.promise
  }

  return { getNumberError, checkNumber, checkNumberAgain }
}
