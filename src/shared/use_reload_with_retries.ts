import { retryRequestUntilAccepted } from './retry_request'
import { useIsUnmounted } from './use_is_unmounted'

/**
 * Reloads data in the background, and retries until all requests succeed. A new call of `reloadWithRetries` replaces the previous
 * one. After the user has left the page, there are no more retries. Call `stopRetries` before another request for the same data.
 *
 * `reload` returns the HTTP status of the request that has failed (0 without a response), or 200.
 */
export function useReloadWithRetries(reload: () => Promise<number>) {
  const isUnmounted = useIsUnmounted()
  let latestReloadId = 0

  function reloadWithRetries() {
    latestReloadId += 1
    const reloadId = latestReloadId
    void retryRequestUntilAccepted(reload, () => !isUnmounted() && reloadId === latestReloadId)
  }

  function stopRetries() {
    latestReloadId += 1
  }

  return { reloadWithRetries, stopRetries }
}
