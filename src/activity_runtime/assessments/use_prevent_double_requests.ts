import { onBeforeUnmount } from 'vue'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { hideErrorNotifications, notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'

/**
 * Returns a function that ignores calls while a request is running. Without it, a double click could skip a question.
 * If the user has left the test, the response is ignored.
 */
export function usePreventDoubleRequests() {
  let isUnmounted = false
  let isRunning = false
  onBeforeUnmount(() => {
    isUnmounted = true
  })

  return async <T>(
    sendRequest: () => Promise<T>,
    onSuccess: (response: T) => void,
    onError?: (error: unknown) => void,
  ) => {
    if (isRunning) return
    isRunning = true
    const startedAt = performance.now()
    try {
      const response = await withLoadingOverlay(sendRequest)
      if (isUnmounted) return
      hideErrorNotifications(startedAt)
      onSuccess(response)
    } catch (error) {
      logError(error)
      if (isUnmounted) return
      notify('negative', 'an_unexpected_error_has_occurred_try_again')
      onError?.(error)
    } finally {
      isRunning = false
    }
  }
}
