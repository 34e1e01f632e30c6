import { type FormWithUniqueFields, isFieldValueTaken } from '@/api/unique_fields'
import { useLatestRequest } from '../use_latest_request'
import { withTimeout } from '../with_timeout'

const uniqueFields = ['document', 'register', 'register_2', 'email'] as const
type UniqueField = (typeof uniqueFields)[number]
type UniqueFieldValues = { [name in UniqueField]?: string | null }

/**
 * Asks the server whether values that must be unique, such as the email address, are already taken.
 * Also call `checkChanged` before a submit, because the Enter key submits a form without a blur.
 *
 * `savedValues` are those that the server already has for this user. A visitor who registers has none.
 */
export function useUniqueFieldCheck(
  formValues: UniqueFieldValues,
  form: FormWithUniqueFields,
  savedValues: UniqueFieldValues = {},
  getExtraRequestParams: () => Record<string, unknown> = () => ({}),
) {
  function createCheck(name: UniqueField) {
    /** The server's last answer, with the value that was checked. The user may have changed the field since then. */
    const {
      data: lastAnswer,
      isLoading,
      load: requestAnswer,
    } = useLatestRequest(async (value: string) => {
      const isTaken = await isFieldValueTaken(form, name, { [name]: value, ...getExtraRequestParams() })
      return { value, isTaken }
    })
    let lastRequest = { value: '', promise: Promise.resolve() }

    /** Checks the current value. If a request for the same value is still pending, waits for this request instead. */
    function check() {
      const value = formValues[name]
      const isPending = isLoading.value && value === lastRequest.value
      if (value && !isPending) lastRequest = { value, promise: requestAnswer(value) }
      return lastRequest.promise
    }

    /** Returns the answer for the field's current value, or `undefined` if the server hasn't checked this value. */
    function getAnswer() {
      const value = formValues[name]
      return value && lastAnswer.value?.value === value ? lastAnswer.value : undefined
    }

    return { check, getAnswer }
  }

  const checks = {
    document: createCheck('document'),
    register: createCheck('register'),
    register_2: createCheck('register_2'),
    email: createCheck('email'),
  }

  return {
    /** Call this when the user leaves any field of the form. Checks the field if its value must be unique. */
    leave(name: string) {
      const isUniqueField = Object.hasOwn(checks, name)
      if (isUniqueField) void checks[name as UniqueField].check()
    },
    /**
     * Checks the values that differ from the saved ones, and that the server hasn't checked yet. With `includeChecked`, checks
     * all values that differ.
     */
    checkChanged({ includeChecked = false } = {}) {
      const changedFields = uniqueFields.filter((name) => formValues[name] && formValues[name] !== savedValues[name])
      const fieldsToCheck = changedFields.filter((name) => includeChecked || !checks[name].getAnswer())
      return withTimeout(Promise.all(fieldsToCheck.map((name) => checks[name].check())))
    },
    /** Whether the server has checked the field's current value. */
    isChecked: (name: UniqueField) => checks[name].getAnswer() !== undefined,
    /** Whether the field's current value is already taken. False until the server has checked this value. */
    isTaken: (name: UniqueField) => checks[name].getAnswer()?.isTaken === true,
  }
}

export type UniqueFieldCheck = ReturnType<typeof useUniqueFieldCheck>
