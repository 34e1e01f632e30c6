import { watch } from 'vue'
import { retryRequestUntilAccepted } from '@/shared/retry_request'
import { useIsUnmounted } from '@/shared/use_is_unmounted'
import { type LiveEventKind, useLiveEventStatus } from './use_live_event_status'

/**
 * Reloads the open webinar or live class when it starts or ends, because the user can then open other activities.
 * `reloadEvent` returns the HTTP status. If a request fails, it is retried.
 */
export function useReloadOnEventStatusChange(
  kind: LiveEventKind,
  getEvent: () => { status?: number } | undefined,
  reloadEvent: () => Promise<number>,
) {
  const liveStatus = useLiveEventStatus(kind)

  /** Only the latest reload retries failed requests, and only until the user leaves the page. */
  let latestReloadId = 0
  const isUnmounted = useIsUnmounted()

  function reloadIfOutdated() {
    const event = getEvent()
    const isLiveStatusKnown = Boolean(liveStatus.value)
    if (!event || !isLiveStatusKnown || Number(liveStatus.value) === event.status) return
    latestReloadId += 1
    const reloadId = latestReloadId
    // Even if the event is up to date after the first response, `reloadEvent` may have to retry its other requests.
    void retryRequestUntilAccepted(reloadEvent, () => !isUnmounted() && reloadId === latestReloadId)
  }

  const isLoaded = () => getEvent() !== undefined
  const getLoadedStatus = () => getEvent()?.status
  watch([isLoaded, getLoadedStatus, liveStatus], reloadIfOutdated, { immediate: true })
}
