import { computed, nextTick, reactive, shallowRef } from 'vue'
import { t } from '@/texts'
import { untilUncovered } from '@/core/overlay'

/** A text that stands below the field, or true where the field is empty. */
export type Fault = string | boolean | undefined

/** What counts as an answer to a mandatory field. */
export const isFilled = (value: unknown) =>
  Array.isArray(value) ? value.length > 0 : value !== null && value !== undefined && String(value).trim() !== ''

/** What the field says while it is red. */
export const faultText = (fault: Fault, value?: unknown) =>
  (typeof fault === 'string' ? fault : isFilled(value) ? undefined : t('fill_in_this_field'))

/** A long form may have it out of sight. */
async function goToFirstFault() {
  await nextTick()
  await untilUncovered()
  const field = document.querySelector('.q-field--error')
  field?.scrollIntoView({ block: 'center' })
  field?.querySelector<HTMLElement>('input, textarea, [tabindex="0"]')?.focus({ preventScroll: true })
}

/** What is wrong in a form. A fault shows once its field was changed, and all of them show after a try to send. */
export function useFaults<Name extends string>(find: () => Partial<Record<Name, Fault>>) {
  const faults = computed(find)
  const changed = reactive(new Set<string>())
  const wasTried = shallowRef(false)
  const isComplete = () => !Object.values(faults.value).some(Boolean)

  return {
    change: (name: Name) => void changed.add(name),
    shownFault: (name: Name): Fault => (wasTried.value || changed.has(name) ? faults.value[name] : undefined),
    /** Looks without showing anything. */
    isComplete,
    /** For the button that sends the form. It leads to the first fault. */
    isRight() {
      wasTried.value = true
      if (isComplete()) return true
      void goToFirstFault()
      return false
    },
  }
}
