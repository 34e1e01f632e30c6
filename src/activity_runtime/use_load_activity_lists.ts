import { watch } from 'vue'
import { useRoute } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import { useSyncLiveEventStatusToVuex } from '@/content/events/use_live_event_status'
import { useReloadOnEventStatusChange } from '@/content/events/use_reload_on_event_status_change'
import { useEventBusListener } from '@/core/event_bus'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { dispatch, getter } from '@/core/state'
import { useUserDataAndTheme } from '@/session/use_user_data_and_theme'
import { useReloadWithRetries } from '@/shared/use_reload_with_retries'
import type { ActivityContext } from './activity_context'
import { activityLayoutConfigs } from './activity_layout_configs'
import { useActivityListRequests } from './use_activity_list_requests'

/** In milliseconds. How often to reload the activities of a live event without the realtime database. */
const reloadInterval = 60_000

/**
 * Loads the activities of the open course or event into the store, and reloads them when they may have changed.
 * This file only decides when. `useActivityListRequests` sends the requests.
 */
export function useLoadActivityLists(activityContext: ActivityContext) {
  const { store, pagesWithActivityList } = activityContext.config
  const { liveEvent } = activityLayoutConfigs[activityContext.name]
  const { clearAndLoadActivities, reloadActivities } = useActivityListRequests(activityContext)
  const route = useRoute()

  const getStoredActivities = () => getter(`${store}/activities`) as ActivityRecord[]
  const storeCurrentPosition = () =>
    dispatch(`${store}/SET_ACTIVITY`, [String(route.params.hierarchy_order), String(route.params.id)])

  // --- The page opens ---

  /** Whether the previous page has already loaded these activities into the store. */
  const hasActivitiesFromPreviousPage =
    getter(`${store}/activities_menu`).length > 0 &&
    pagesWithActivityList.some((page) => page === getter('utils/route_from')) &&
    getter(`${store}/id`) === String(route.params.id)

  dispatch(`${store}/SET_BLOCK_ACTIVITIES_MENU`, [false])
  dispatch('utils/SET_ROUTE_FROM', undefined)
  storeCurrentPosition()
  useUserDataAndTheme({ forceReloadOnGetAllEvent: false, immediate: !hasActivitiesFromPreviousPage })
  if (!hasActivitiesFromPreviousPage) clearAndLoadActivities()

  // --- The user opens another activity ---

  watch(() => route.params.hierarchy_order, storeCurrentPosition)

  // --- The user's progress has changed ---

  // Without retries, the next activity or the "finish" button could be missing until the user leaves.
  const reloadWithRetries = useReloadWithRetries(() => reloadActivities())
  // This event often comes from the background, so show no loading overlay.
  useEventBusListener('getActivities', () => {
    if (getStoredActivities().length) reloadWithRetries()
    else clearAndLoadActivities()
  })
  // The activity with this `uid` has to start again.
  useEventBusListener('forceGetActivities', (uid) => void withLoadingOverlay(() => reloadActivities(uid)))

  // --- The broadcast of a live event starts or ends ---

  // The activities depend on whether the broadcast is live.
  if (liveEvent) {
    const getBroadcast = () => getStoredActivities()[0]
    const { isUnavailable } = useSyncLiveEventStatusToVuex(
      liveEvent.kind,
      () => liveEvent.getId(activityContext.ids, getStoredActivities()),
      () => getBroadcast()?.status,
    )
    useReloadOnEventStatusChange(liveEvent.kind, getBroadcast, () => reloadActivities())
    // Without the realtime database, only the server knows when the broadcast starts and ends.
    watch(isUnavailable, (needsReloads, _, onCleanup) => {
      if (!needsReloads) return
      const timer = setInterval(() => void reloadActivities(), reloadInterval)
      onCleanup(() => clearInterval(timer))
    })
  }
}
