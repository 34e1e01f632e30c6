import { isInUse } from '@/api/duplicates'
import { useLatest } from '../use_latest'

/**
 * Asks the server, when a field is left, whether somebody else has its value: `@blur="email.check(form.email)"`, then
 * `email.isTaken(form.email)`. An answer counts for the value it was given to, so another one is free until it is asked for.
 */
export function useTakenCheck(path: string, field: string, extra: () => Record<string, unknown> = () => ({})) {
  const { data, load } = useLatest(async (value: string) => ({ value, exists: await isInUse(path, { [field]: value, ...extra() }) }))
  const isChecked = (value: string) => value !== '' && data.value?.value === value

  return {
    check: async (value: string) => { if (value) await load(value) },
    /** The server has answered for this value. */
    isChecked,
    isTaken: (value: string) => isChecked(value) && data.value!.exists,
  }
}
