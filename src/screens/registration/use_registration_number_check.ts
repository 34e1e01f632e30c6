import { useLatestRequest } from '@/shared/use_latest_request'
import { checkRegistrationNumber } from './check_registration_number'

/**
 * Checks the registration number (`values.register`) while the visitor fills in the form, and fills in the visitor's
 * name, which the partner knows.
 */
export function useRegistrationNumberCheck(partnerSlug: string, values: { register: string; full_name: string }) {
  /** The latest check, which may still be running. */
  let latestCheck = { number: '', promise: Promise.resolve() }
  /** The text that the check may replace. If the name field contains another text, the visitor has typed it. */
  let replaceableName = ''

  const { data: latestResult, load } = useLatestRequest(async (number: string) => {
    const { fullName, error } = await checkRegistrationNumber(partnerSlug, number)
    const isLatestNumber = number === latestCheck.number
    // Phone keyboards add a space after a suggested word.
    const isTypedByVisitor = values.full_name.trim() !== replaceableName.trim()
    if (fullName !== undefined && isLatestNumber && !isTypedByVisitor) {
      values.full_name = fullName
      replaceableName = fullName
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
    // Another number belongs to another person. So its check may replace any name.
    if (number !== latestCheck.number) replaceableName = values.full_name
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
