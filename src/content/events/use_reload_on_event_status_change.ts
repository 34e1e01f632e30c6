import { onScopeDispose, watch } from 'vue'
import { retryRequestUntilAccepted } from '@/shared/retry_request'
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
  const isLoaded = () => getEvent() !== undefined
  const getLoadedStatus = () => getEvent()?.status

  let latestReload = 0
  let isUnmounted = false
  onScopeDispose(() => {
    isUnmounted = true
  })

  watch(
    [isLoaded, getLoadedStatus, liveStatus],
    () => {
      const isOutdated = isLoaded() && liveStatus.value && Number(liveStatus.value) !== getLoadedStatus()
      if (!isOutdated) return
      const reload = ++latestReload
      // Even if the event is up to date after the first response, `reloadEvent` may have to retry its other requests.
      void retryRequestUntilAccepted(reloadEvent, () => !isUnmounted && reload === latestReload)
    },
    { immediate: true },
  )
}
