import { withLoadingOverlay } from '@/core/loading_overlay'
import { hideErrorNotifications, notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { useIsUnmounted } from '@/shared/use_is_unmounted'
import { reloadActivityList } from './reload_activities'

interface RequestCallbacks<Response> {
  onSuccess: (response: Response) => void
  onError?: (error: unknown) => void
}

/**
 * Returns a function that sends a request of a test or evaluation. Until the response arrives, a loading overlay blocks
 * the page, so no request is sent twice. If the request fails, the user sees an error notification.
 *
 * If the user has left the test meanwhile, no callback is called. The server may still have saved a new result, so the activity
 * list is loaded again.
 */
export function useAssessmentRequest() {
  const hasLeftTest = useIsUnmounted()

  return async function sendRequest<Response>(
    request: () => Promise<Response>,
    { onSuccess, onError }: RequestCallbacks<Response>,
  ) {
    const startedAt = performance.now()
    try {
      const response = await withLoadingOverlay(request)
      if (hasLeftTest()) return reloadActivityList()
      // Hides the error of an earlier attempt, but not the errors that have appeared since then.
      hideErrorNotifications(startedAt)
      onSuccess(response)
    } catch (error) {
      logError(error)
      if (hasLeftTest()) return reloadActivityList()
      notify('negative', 'an_unexpected_error_has_occurred_try_again')
      onError?.(error)
    }
  }
}
