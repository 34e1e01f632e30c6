import { computed, reactive, shallowRef } from 'vue'

/** A text that stands below the field, or true where the field only turns red. */
export type Fault = string | boolean | undefined

/** What counts as an answer to a mandatory field. */
export const isFilled = (value: unknown) =>
  Array.isArray(value) ? value.length > 0 : value !== null && value !== undefined && String(value).trim() !== ''

/** What is wrong in a form. A fault shows once its field was changed, and all of them show after a try to send. */
export function useFaults<Name extends string>(find: () => Partial<Record<Name, Fault>>) {
  const faults = computed(find)
  const changed = reactive(new Set<string>())
  const wasTried = shallowRef(false)

  return {
    change: (name: Name) => void changed.add(name),
    shownFault: (name: Name): Fault => (wasTried.value || changed.has(name) ? faults.value[name] : undefined),
    /** For the button that sends the form. */
    isRight() {
      wasTried.value = true
      return !Object.values(faults.value).some(Boolean)
    },
  }
}
