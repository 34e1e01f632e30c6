import { onBeforeUnmount, ref } from 'vue'
import { type RouteLocationRaw, useRoute, useRouter } from 'vue-router'
import { type EventIds, type EventKind, readEvent } from '@/api/events'
import { activityContexts } from '@/content/activities/activity_contexts'
import { updateEventIfNewer } from '@/content/events/change_event_registration'
import { type AnyEventRecord, getEventKindConfig } from '@/content/events/event_kinds'
import { type LiveEventKind, useSyncLiveEventStatusToVuex } from '@/content/events/use_live_event_status'
import { useReloadOnEventStatusChange } from '@/content/events/use_reload_on_event_status_change'
import { getErrorResponse } from '@/core/http'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { dispatch } from '@/core/state'
import { retryRequestUntilAccepted } from '@/shared/retry_request'
import { activityContextNameByEventKind } from './use_event_activity_navigation'
import { useEventContents } from './use_event_contents'
import { useReloadAtTimes } from './use_reload_at_times'

interface EventLoadingOptions {
  /** Whether to reload the event ten minutes before the broadcast starts. */
  reloadsBeforeStart: boolean
  /** Called when the event has loaded, before its contents are requested. Not called after background reloads. */
  onEventLoaded?: (event: AnyEventRecord) => void
}

/**
 * Loads the event in the URL, and then its contents: activities, evaluations and materials. Reloads them when the user
 * may open other activities than before. The page is remounted for each event, so the ids never change.
 */
export function useEventFromRoute(kind: EventKind, { reloadsBeforeStart, onEventLoaded }: EventLoadingOptions) {
  const ids = { ...useRoute().params } as EventIds
  const router = useRouter()

  const event = ref<AnyEventRecord>()
  const contents = useEventContents(kind, ids, () => event.value)
  const isLoading = ref(false)
  /** Whether the event or its contents failed to load, and there are no previously loaded contents to show. */
  const hasFailed = ref(false)

  let latestRequest = 0
  let isUnmounted = false
  onBeforeUnmount(() => {
    isUnmounted = true
  })

  /** Returns the HTTP status of the first failed request, or 200. */
  async function load({ isBackgroundReload = false } = {}) {
    const request = ++latestRequest
    /** False if a newer request has started or the user has left the page. Then the responses are ignored. */
    const isLatest = () => !isUnmounted && request === latestRequest
    isLoading.value = !event.value
    hasFailed.value = false
    const status = await loadEvent(isLatest, isBackgroundReload)
    return status === 200 && isLatest() ? loadContents(isLatest, isBackgroundReload) : status
  }

  async function loadEvent(isLatest: () => boolean, isBackgroundReload: boolean): Promise<number> {
    try {
      const requestedAt = performance.now()
      const response = await readEvent(kind, ids)
      if (!isLatest()) return 200
      if (!event.value) event.value = response
      // Update the existing object instead of replacing it, because a running registration request changes it, too.
      // If the user has registered since this request was sent, the response is stale. So load the event again.
      else if (!updateEventIfNewer(event.value, response, requestedAt)) return loadEvent(isLatest, isBackgroundReload)
      if (!isBackgroundReload) onEventLoaded?.(event.value)
      isLoading.value = false
      return 200
    } catch (error) {
      logError(error)
      if (!isLatest()) return 200
      hasFailed.value = contents.isEmpty
      isLoading.value = false
      const status = getErrorResponse(error)?.status ?? 0
      if (status === 404) {
        notify('negative', 'not_allowed_or_page_not_found')
        await router.replace(getListRoute(kind, ids))
      }
      return status
    }
  }

  async function loadContents(isLatest: () => boolean, isBackgroundReload: boolean) {
    try {
      await contents.load(event.value!, isLatest)
      return 200
    } catch (error) {
      logError(error)
      if (!isLatest()) return 200
      hasFailed.value = contents.isEmpty
      if (kind !== 'presentials' && !isBackgroundReload) notify('negative', 'error_loading_data')
      return getErrorResponse(error)?.status ?? 0
    }
  }

  const reloadInBackground = () => load({ isBackgroundReload: true })

  function reloadWhenSessionsStartOrEnd() {
    const getSessionTimes = () =>
      contents.sessions.flatMap(({ hr_start, hr_end }) => [Date.parse(hr_start), Date.parse(hr_end)])
    useReloadAtTimes(getSessionTimes, () => retryRequestUntilAccepted(reloadInBackground, () => !isUnmounted))
  }

  function reloadWhenBroadcastStartsOrEnds(kind: LiveEventKind) {
    useSyncLiveEventStatusToVuex(kind, () => ids.id)
    useReloadOnEventStatusChange(kind, () => event.value, reloadInBackground)
    if (!reloadsBeforeStart) return
    const getReloadTimes = () => {
      const startTimes = event.value ? getEventKindConfig(kind).getStartTimes(event.value) : []
      return startTimes.map((start) => Date.parse(start) - 10 * 60_000)
    }
    useReloadAtTimes(getReloadTimes, load)
  }

  if (kind === 'presentials') {
    reloadWhenSessionsStartOrEnd()
  } else {
    // Clear the store, so that the activity pages never show the previous event's activities.
    dispatch(`${activityContexts[activityContextNameByEventKind[kind]].store}/CLEAR_ACTIVITIES`, [])
    reloadWhenBroadcastStartsOrEnds(kind)
  }
  void load()

  return { ids, event, contents, isLoading, hasFailed, load }
}

/** Returns the route of the list that contains the event. */
const getListRoute = (kind: EventKind, { id_trail, id_catalog }: EventIds): RouteLocationRaw =>
  kind === 'presentials' && id_catalog
    ? { name: 'presentials_catalogs', params: { id_trail, id: id_catalog } }
    : { name: kind }
