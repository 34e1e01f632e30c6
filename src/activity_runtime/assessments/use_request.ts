import { onBeforeUnmount } from 'vue'
import { withOverlay } from '@/core/overlay'
import { logFailure } from '@/core/reporting/log_failure'

/** A failure is only logged and leaves everything as it was; an answer for an assessment that was left changes nothing. */
export function useRequest() {
  let isGone = false
  onBeforeUnmount(() => { isGone = true })

  return async <T>(request: () => Promise<T>, take: (answer: T) => void, giveUp?: () => void) => {
    try {
      const answer = await withOverlay(request)
      if (!isGone) take(answer)
    } catch (error) {
      logFailure(error)
      if (!isGone) giveUp?.()
    }
  }
}
