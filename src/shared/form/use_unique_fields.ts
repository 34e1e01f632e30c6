import { type CheckedForm, isInUse } from '@/api/duplicates'
import { useLatest } from '../use_latest'
import { waitForCheck } from './wait_for_check'

const names = ['document', 'register', 'register_2', 'email'] as const
type Name = (typeof names)[number]

/**
 * What must be nobody else's in a form. Asks the server when such a field is left, and before the form is sent: the
 * Enter key leaves no field, and a press on the button leaves it only then. An answer counts for the value it was given
 * to, so another one is free until it is asked for.
 */
export function useUniqueFields(values: { [name in Name]?: string | null }, on: CheckedForm, extra: () => Record<string, unknown> = () => ({})) {
  const before = { ...values }

  function follow(name: Name) {
    const { data, isLoading, load } = useLatest(async (value: string) => ({ value, exists: await isInUse(on, name, { [name]: value, ...extra() }) }))
    const isChecked = () => Boolean(values[name]) && data.value?.value === values[name]
    let asked = { value: '', answer: Promise.resolve() }
    return {
      /** Whoever asks again while the answer is on its way waits for the same one. */
      check() {
        const value = values[name]
        if (value && !(isLoading.value && value === asked.value)) asked = { value, answer: load(value) }
        return asked.answer
      },
      isChecked,
      isTaken: () => isChecked() && data.value!.exists,
    }
  }
  const fields = Object.fromEntries(names.map((name) => [name, follow(name)])) as Record<Name, ReturnType<typeof follow>>

  return {
    leave: (name: string) => void fields[name as Name]?.check(),
    /** For the button that sends the form; `anew` also asks about what was free before. */
    checkChanged: ({ anew = false } = {}) => waitForCheck(Promise.all(
      names.filter((name) => values[name] !== before[name] && (anew || !fields[name].isChecked())).map((name) => fields[name].check()),
    )),
    /** The server has answered for what stands there. */
    isChecked: (name: Name) => fields[name].isChecked(),
    isTaken: (name: Name) => fields[name].isTaken(),
  }
}
