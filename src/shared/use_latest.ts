import { onScopeDispose, ref, type Ref, shallowRef } from 'vue'
import { logFailure } from '@/core/reporting/log_failure'

/**
 * Loads one thing for a screen: `const { data, isLoading, hasFailed, load } = useLatest(readCourse)`, then `load(id)`.
 * The newest request wins, and an answer for a screen that was left changes nothing. `refused` hears of a failure that
 * still matters.
 */
export function useLatest<Question extends unknown[], Answer>(request: (...question: Question) => Promise<Answer>, refused?: (error: unknown) => void) {
  const data = ref() as Ref<Answer | undefined>
  const isLoading = shallowRef(false)
  const hasFailed = shallowRef(false)
  let newest = 0
  // Equals nothing, so that questions asked later by work that the screen had begun don't count either.
  onScopeDispose(() => { newest = NaN })

  async function load(...question: Question) {
    const own = ++newest
    isLoading.value = true
    hasFailed.value = false
    try {
      const answer = await request(...question)
      if (own === newest) data.value = answer
    } catch (error) {
      logFailure(error)
      if (own === newest) {
        hasFailed.value = true
        refused?.(error)
      }
    }
    if (own === newest) isLoading.value = false
  }

  /** Back to the time before any question; the answer to one that is under way changes nothing. */
  function reset() {
    newest += 1
    data.value = undefined
    isLoading.value = hasFailed.value = false
  }

  return { data, isLoading, hasFailed, load, reset }
}
