import { computed, reactive } from 'vue'
import { getter } from '@/core/state'

/** What users have typed or selected but not sent. Each key contains the user's id. */
const unsentInputs = reactive(new Map<string, unknown>())

/**
 * Returns a text that the user is typing, or other input, for `v-model`. The input isn't lost if the user closes its dialog or
 * leaves the page: it is kept until the page is reloaded. `ids` tell which input it is, such as `['chat', webinarId]`.
 */
export function useUnsentInput<Input>(ids: unknown[], emptyInput: Input) {
  const key = JSON.stringify([getter('common/id'), ids])
  return computed({
    get: () => (unsentInputs.has(key) ? (unsentInputs.get(key) as Input) : emptyInput),
    set: (input) => unsentInputs.set(key, input),
  })
}
