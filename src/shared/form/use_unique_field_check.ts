import { type FormWithUniqueFields, isFieldValueTaken } from '@/api/unique_fields'
import { useLatestRequest } from '../use_latest_request'
import { withTimeout } from '../with_timeout'

const uniqueFields = ['document', 'register', 'register_2', 'email'] as const
type UniqueField = (typeof uniqueFields)[number]

/**
 * Asks the server whether values that must be unique, such as the email address, are already taken.
 * Also call `checkChanged` before a submit, because the Enter key submits a form without a blur.
 */
export function useUniqueFieldCheck(
  formValues: { [name in UniqueField]?: string | null },
  form: FormWithUniqueFields,
  getExtraRequestParams: () => Record<string, unknown> = () => ({}),
) {
  const initialValues = { ...formValues }

  function createCheck(name: UniqueField) {
    const {
      data: result,
      isLoading,
      load,
    } = useLatestRequest(async (value: string) => {
      const isTaken = await isFieldValueTaken(form, name, { [name]: value, ...getExtraRequestParams() })
      return { value, isTaken }
    })
    let latestRequest = { value: '', promise: Promise.resolve() }

    /** Checks the current value. If a request for the same value is still pending, waits for this request instead. */
    function check() {
      const value = formValues[name]
      const isPending = isLoading.value && value === latestRequest.value
      if (value && !isPending) latestRequest = { value, promise: load(value) }
      return latestRequest.promise
    }
    const isChecked = () => Boolean(formValues[name]) && result.value?.value === formValues[name]
    const isTaken = () => isChecked() && result.value!.isTaken
    return { check, isChecked, isTaken }
  }

  const checks = {
    document: createCheck('document'),
    register: createCheck('register'),
    register_2: createCheck('register_2'),
    email: createCheck('email'),
  }

  return {
    /** Call this when the user leaves a field. Checks the field if its value must be unique. */
    leave(name: string) {
      if (Object.hasOwn(checks, name)) void checks[name as UniqueField].check()
    },
    /**
     * Checks the changed fields that the server hasn't checked yet. With `includeChecked`, checks
     * all changed fields.
     */
    checkChanged({ includeChecked = false } = {}) {
      const changedFields = uniqueFields.filter((name) => formValues[name] !== initialValues[name])
      const fieldsToCheck = changedFields.filter((name) => includeChecked || !checks[name].isChecked())
      return withTimeout(Promise.all(fieldsToCheck.map((name) => checks[name].check())))
    },
    /** Whether the server has checked the field's current value. */
    isChecked: (name: UniqueField) => checks[name].isChecked(),
    /** Whether the field's current value is already taken. False until the server has checked this value. */
    isTaken: (name: UniqueField) => checks[name].isTaken(),
  }
}

export type UniqueFieldCheck = ReturnType<typeof useUniqueFieldCheck>
