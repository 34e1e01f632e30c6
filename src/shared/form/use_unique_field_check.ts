import { type FormWithUniqueFields, isFieldValueTaken } from '@/api/unique_fields'
import { useLatestRequest } from '../use_latest_request'
import { withTimeout } from '../with_timeout'

const uniqueFields = ['document', 'register', 'register_2', 'email'] as const
type UniqueField = (typeof uniqueFields)[number]

/**
 * Asks the server whether values that must be unique, such as the email address, are already taken.
 * Call `leave` on blur, and `checkChanged` before a submit, because the Enter key submits a form
 * without a blur.
 */
export function useUniqueFieldCheck(
  formValues: { [name in UniqueField]?: string | null },
  form: FormWithUniqueFields,
  getExtraRequestParams: () => Record<string, unknown> = () => ({}),
) {
  const initialValues = { ...formValues }

  function createCheck(name: UniqueField) {
    const { data, isLoading, load } = useLatestRequest(async (value: string) => {
      const isTaken = await isFieldValueTaken(form, name, { [name]: value, ...getExtraRequestParams() })
      return { value, isTaken }
    })
    const isChecked = () => Boolean(formValues[name]) && data.value?.value === formValues[name]
    let latestCheck = { value: '', promise: Promise.resolve() }
    return {
      /** Checks the current value. If a request for the same value is still pending, returns its promise instead. */
      check() {
        const value = formValues[name]
        const isPending = isLoading.value && value === latestCheck.value
        if (value && !isPending) latestCheck = { value, promise: load(value) }
        return latestCheck.promise
      },
      isChecked,
      isTaken: () => isChecked() && data.value!.isTaken,
    }
  }
  const checks = Object.fromEntries(uniqueFields.map((name) => [name, createCheck(name)])) as Record<
    UniqueField,
    ReturnType<typeof createCheck>
  >

  return {
    leave: (name: string) => void checks[name as UniqueField]?.check(),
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
