import { sendWithRetries } from './retry_request'
import { useIsUnmounted } from './use_is_unmounted'

/**
 * Reloads data in the background, and again as long as `reload` returns 'retry'. A new call of `reloadWithRetries` replaces the
 * previous one. After the user has left the page, there are no more retries. Call `stopRetries` before another request for the same
 * data.
 */
export function useReloadWithRetries(reload: () => Promise<'retry' | undefined>) {
  const isUnmounted = useIsUnmounted()
  let latestReloadId = 0

  function reloadWithRetries() {
    latestReloadId += 1
    const reloadId = latestReloadId
    void sendWithRetries(reload, () => !isUnmounted() && reloadId === latestReloadId)
  }

  function stopRetries() {
    latestReloadId += 1
  }

  return { reloadWithRetries, stopRetries }
}
