import { computed, ref } from 'vue'
import { type RouteLocationRaw, useRoute, useRouter } from 'vue-router'
import { type EventIds, type EventKind, readEvent } from '@/api/events'
import type { AnyEventRecord } from '@/content/events/event_kinds'
import { updateEventIfNewer } from '@/content/events/update_event'
import { useSyncLiveEventStatusToVuex } from '@/content/events/use_live_event_status'
import { useReloadOnEventStatusChange } from '@/content/events/use_reload_on_event_status_change'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { isTemporaryError } from '@/shared/retry_request'
import { useIsUnmounted } from '@/shared/use_is_unmounted'
import { useReloadWithRetries } from '@/shared/use_reload_with_retries'
import { useReloadAtSessionTimes, useReloadBeforeStart } from './reload_at_event_times'
import { useEventContents } from './use_event_contents'

interface EventLoadingOptions {
  /** Whether to reload a webinar or live class ten minutes before the broadcast starts. */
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
  const getEvent = () => event.value
  const contents = useEventContents(kind, ids, getEvent)
  /** Whether the event or its contents failed to load, and there are no previously loaded contents to show. */
  const hasFailed = ref(false)
  /** Whether the event is loading for the first time. */
  const isLoading = computed(() => !event.value && !hasFailed.value)

  // --- Loading ---

  let latestLoadId = 0
  const isUnmounted = useIsUnmounted()

  /** Returns 'retry' if a request has failed, but may succeed later. */
  async function load({ isBackgroundReload = false } = {}): Promise<'retry' | undefined> {
    latestLoadId += 1
    const loadId = latestLoadId
    /** False if `load` was called again or the user has left the page. Then the responses are ignored. */
    const isLatest = () => !isUnmounted() && loadId === latestLoadId

    let loadedEvent: AnyEventRecord | undefined
    hasFailed.value = false
    try {
      loadedEvent = await loadEvent(isLatest)
      if (!loadedEvent) return
      if (!isBackgroundReload) onEventLoaded?.(loadedEvent)
      await contents.load(loadedEvent, isLatest)
    } catch (error) {
      logError(error)
      if (!isLatest()) return
      hasFailed.value = contents.isEmpty
      if (loadedEvent) {
        if (kind !== 'presentials' && !isBackgroundReload) notify('negative', 'error_loading_data')
      } else if (getErrorResponse(error)?.status === 404) {
        notify('negative', 'not_allowed_or_page_not_found')
        await router.replace(getListRoute(kind, ids))
      }
      if (isTemporaryError(error)) return 'retry'
    }
  }

  /** Returns `undefined` if the response is ignored. */
  async function loadEvent(isLatest: () => boolean): Promise<AnyEventRecord | undefined> {
    const requestedAt = performance.now()
    const response = await readEvent(kind, ids)
    if (!isLatest()) return undefined
    // Keep the existing object, because a running registration request changes it, too.
    event.value ??= response
    const isUpdated = updateEventIfNewer(event.value, response, requestedAt)
    // If the user has registered since this request was sent, the response is stale. So load the event again.
    return isUpdated ? event.value : loadEvent(isLatest)
  }

  // --- When to load ---

  const firstLoad = load()
  const reloadInBackground = () => load({ isBackgroundReload: true })
  const reloadWithRetries = useReloadWithRetries(reloadInBackground)

  // Emitted when the server has saved the result of a test or evaluation. The user may already be back on this page.
  useEventBusListener('getActivities', async () => {
    // A reload would replace the first load. If the reload then failed, the page would have no contents.
    await firstLoad
    // If the event couldn't be loaded, the page already offers to try again.
    if (event.value) reloadWithRetries()
  })

  if (kind === 'presentials') {
    useReloadAtSessionTimes(() => contents.sessions, reloadWithRetries)
  } else {
    useSyncLiveEventStatusToVuex(
      kind,
      () => ids.id,
      () => event.value?.status,
    )
    useReloadOnEventStatusChange(kind, getEvent, reloadInBackground)
  }
  if (reloadsBeforeStart) useReloadBeforeStart(kind, getEvent, () => load())

  return { ids, event, contents, isLoading, hasFailed, load }
}

/** Returns the route of the list that contains the event. */
const getListRoute = (kind: EventKind, { id_trail, id_catalog }: EventIds): RouteLocationRaw =>
  kind === 'presentials' && id_catalog
    ? { name: 'presentials_catalogs', params: { id_trail, id: id_catalog } }
    : { name: kind }
