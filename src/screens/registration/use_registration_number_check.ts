import { useLatestRequest } from '@/shared/use_latest_request'
import { checkRegistrationNumber } from './check_registration_number'

/**
 * Checks the registration number (`values.register`) while the visitor fills in the form, and fills in the visitor's
 * name, which the partner knows.
 */
export function useRegistrationNumberCheck(partnerSlug: string, values: { register: string; full_name: string }) {
  /** The latest check, which may still be running. */
  let latestCheck = { number: '', promise: Promise.resolve() }
  /** The accepted number for which the form already contains the name. */
  let numberOfName = ''
  /** The name in the form when the visitor entered the number, or the name that was filled in since then. */
  let previousName = ''

  const { data: latestResult, load } = useLatestRequest(async (number: string) => {
    const { fullName, error } = await checkRegistrationNumber(partnerSlug, number)
    const isCurrentNumber = number === values.register
    // Fill in the name only once for each number, because the visitor may have corrected it since then.
    const isNameFilledIn = number === numberOfName
    if (fullName !== undefined && isCurrentNumber && !isNameFilledIn) {
      // If the field was empty, the visitor has typed the name during the check. Otherwise, it may be the name for another number.
      const isTypedByVisitor = previousName === '' && values.full_name.trim() !== ''
      if (!isTypedByVisitor) {
        values.full_name = fullName
        previousName = fullName
      }
      numberOfName = error ? '' : number
    }
    return { number, error }
  })

  /** Returns the error for the current number, or `undefined` if this number hasn't been checked yet. */
  function getNumberError() {
    const isChecked = latestResult.value?.number === values.register
    return isChecked ? latestResult.value?.error : undefined
  }

  /** Checks the current number, also if it has been checked before. */
  function checkNumberAgain() {
    const number = values.register
    if (!number) return latestCheck.promise
    if (number !== latestCheck.number) previousName = values.full_name
    latestCheck = { number, promise: load(number) }
    return latestCheck.promise
  }

  /** Checks the current number, unless the latest check of this number is still running or has found no error. */
  function checkNumber() {
    // A copied number may end with a space. The partner wouldn't find it.
    values.register = values.register.trim()
    const needsCheck = values.register !== latestCheck.number || Boolean(getNumberError())
    return needsCheck ? checkNumberAgain() : latestCheck.promise
  }

  return { getNumberError, checkNumber, checkNumberAgain }
}
