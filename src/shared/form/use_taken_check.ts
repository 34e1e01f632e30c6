import { type CheckedForm, isInUse } from '@/api/duplicates'
import { useLatest } from '../use_latest'

/**
 * Asks the server, when a field is left, whether somebody else has its value: `@blur="email.check(form.email)"`, then
 * `email.isTaken(form.email)`. An answer counts for the value it was given to, so another one is free until it is asked for.
 */
export function useTakenCheck(on: CheckedForm, field: string, extra: () => Record<string, unknown> = () => ({})) {
  const { data, isLoading, load } = useLatest(async (value: string) => ({ value, exists: await isInUse(on, field, { [field]: value, ...extra() }) }))
  const isChecked = (value: string) => value !== '' && data.value?.value === value
  let asked = { value: '', answer: Promise.resolve() }

  return {
    /** Whoever asks again while the answer is on its way waits for the same one. */
    check(value: string) {
      if (value && !(isLoading.value && value === asked.value)) asked = { value, answer: load(value) }
      return asked.answer
    },
    /** The server has answered for this value. */
    isChecked,
    isTaken: (value: string) => isChecked(value) && data.value!.exists,
  }
}
