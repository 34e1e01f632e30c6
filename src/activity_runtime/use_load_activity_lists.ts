import { onBeforeUnmount, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import { keepActivityUids } from '@/content/activities/activity_list'
import { useSyncLiveEventStatusToVuex } from '@/content/events/use_live_event_status'
import { useReloadOnEventStatusChange } from '@/content/events/use_reload_on_event_status_change'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { getRouteLocation } from '@/core/router'
import { dispatch, getter } from '@/core/state'
import { useUserDataAndTheme } from '@/session/use_user_data_and_theme'
import type { ActivityContext } from './activity_context'
import { activityLayoutConfigs } from './activity_layout_configs'

/** Loads the activities of the open course or event into the store. Reloads them when they may have changed. */
export function useLoadActivityLists(activityContext: ActivityContext) {
  const { hasLoadFailed } = activityContext
  const { store, activityRoute, pagesWithActivityList, noAccessRoute } = activityContext.config
  const { loadActivities, liveEvent } = activityLayoutConfigs[activityContext.name]
  const route = useRoute()
  const router = useRouter()
  let lastRequest = 0
  let lastUsedResponse = 0

  /** Returns a string that changes when the user opens another course or event. */
  const getIdsKey = () => JSON.stringify(activityContext.ids)
  const getStoredActivities = () => getter(`${store}/activities`) as ActivityRecord[]
  const storeCurrentActivity = () =>
    dispatch(`${store}/SET_ACTIVITY`, [String(route.params.hierarchy_order), String(route.params.id)])

  /** Reloads the activities, and returns the HTTP status. The activity with the `uid` `uidToRemount` starts again. */
  async function loadLists(uidToRemount?: string) {
    const requestedIdsKey = getIdsKey()
    const requestNumber = ++lastRequest
    // False if the user has opened another course or event, or if a newer response has arrived.
    const isCurrent = () => requestedIdsKey === getIdsKey() && requestNumber >= lastUsedResponse
    try {
      const response = await loadActivities(activityContext.ids)
      if (!isCurrent()) return 200
      lastUsedResponse = requestNumber
      const list = keepActivityUids(response, getStoredActivities(), uidToRemount)
      dispatch(`${store}/SET_ACTIVITIES`, [list])
      dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [list, false])
      hasLoadFailed.value = false
      return 200
    } catch (error) {
      logError(error)
      if (!isCurrent()) return 200
      hasLoadFailed.value = !getStoredActivities().length
      if (hasLoadFailed.value) dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [[], false])
      const status = getErrorResponse(error)?.status ?? 0
      if (status === 404) {
        notify('negative', 'not_allowed_or_page_not_found')
        if (noAccessRoute) void router.replace(getRouteLocation(noAccessRoute))
      }
      return status
    }
  }

  /**
   * Clears the lists before the request. Otherwise the page would show the activities of the previous course until the
   * response arrives, and could save progress for them.
   */
  function clearAndLoadLists() {
    dispatch(`${store}/SET_ACTIVITIES`, [[]])
    dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [[], true])
    void (activityContext.name === 'course' ? withLoadingOverlay(loadLists) : loadLists())
  }

  /** Whether the previous page has already loaded these activities into the store. */
  const hasListsFromPreviousPage =
    getter(`${store}/activities_menu`).length > 0 &&
    pagesWithActivityList.some((page) => page === getter('utils/route_from')) &&
    getter(`${store}/id`) === String(route.params.id)
  dispatch(`${store}/SET_BLOCK_ACTIVITIES_MENU`, [false])
  dispatch('utils/SET_ROUTE_FROM', undefined)
  storeCurrentActivity()
  useUserDataAndTheme({ forceReloadOnGetAllEvent: false, immediate: !hasListsFromPreviousPage })
  if (!hasListsFromPreviousPage) clearAndLoadLists()

  // No loading overlay here, because this event often comes from the background.
  useEventBusListener('getActivities', () => void (getStoredActivities().length ? loadLists() : clearAndLoadLists()))
  useEventBusListener('forceGetActivities', (uid) => void withLoadingOverlay(() => loadLists(uid)))
  watch(
    () => [getIdsKey(), route.params.hierarchy_order],
    ([idsKey], [previousIdsKey]) => {
      // Ignore the change of the route params when the user leaves the activity pages.
      if (route.name !== activityRoute && route.name !== `trail_${activityRoute}`) return
      storeCurrentActivity()
      if (idsKey !== previousIdsKey) clearAndLoadLists()
    },
  )
  // Ignore the responses of all running requests.
  onBeforeUnmount(() => {
    lastUsedResponse = Infinity
  })

  if (!liveEvent) return
  useSyncLiveEventStatusToVuex(liveEvent.kind, () => liveEvent.getId(activityContext.ids, getStoredActivities()))
  useReloadOnEventStatusChange(
    liveEvent.kind,
    () => getStoredActivities()[0],
    () => loadLists(),
  )
}
