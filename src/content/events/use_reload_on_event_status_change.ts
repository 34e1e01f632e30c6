import { watch } from 'vue'
import { useReloadWithRetries } from '@/shared/use_reload_with_retries'
import { type LiveEventKind, useLiveEventStatus } from './use_live_event_status'

/**
 * Reloads the open webinar or live class when it starts or ends, because the user can then open other activities.
 * If `reloadEvent` returns 'retry', the event is reloaded again after a while.
 */
export function useReloadOnEventStatusChange(
  kind: LiveEventKind,
  getEvent: () => { status?: number } | undefined,
  reloadEvent: () => Promise<'retry' | undefined>,
) {
  const liveStatus = useLiveEventStatus(kind)
  const reloadWithRetries = useReloadWithRetries(reloadEvent)

  function reloadIfOutdated() {
    const event = getEvent()
    const isLiveStatusKnown = Boolean(liveStatus.value)
    if (!event || !isLiveStatusKnown || Number(liveStatus.value) === event.status) return
    // Even if the event is up to date after the first response, `reloadEvent` may have to retry its other requests.
    reloadWithRetries()
  }

  const isLoaded = () => getEvent() !== undefined
  const getLoadedStatus = () => getEvent()?.status
  watch([isLoaded, getLoadedStatus, liveStatus], reloadIfOutdated, { immediate: true })
}
