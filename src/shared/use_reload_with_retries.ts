import { sendWithRetries } from './retry_request'
import { useIsUnmounted } from './use_is_unmounted'

/**
 * Returns a function that reloads data in the background, and again as long as `reload` returns 'retry'. A new call replaces the
 * previous one. After the user has left the page, there are no more retries.
 */
export function useReloadWithRetries(reload: () => Promise<'retry' | undefined>) {
  const isUnmounted = useIsUnmounted()
  let latestReloadId = 0

  return function reloadWithRetries() {
    latestReloadId += 1
    const reloadId = latestReloadId
    void sendWithRetries(reload, () => !isUnmounted() && reloadId === latestReloadId)
  }
}
