import { watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import { getActivityRoute } from '@/content/activities/activity_contexts'
import { getActivityKey, keepActivityUids } from '@/content/activities/activity_list'
import { findCurrentActivity } from '@/content/activities/activity_rules'
import { useSyncLiveEventStatusToVuex } from '@/content/events/use_live_event_status'
import { useReloadOnEventStatusChange } from '@/content/events/use_reload_on_event_status_change'
import { replaceUrlOfCurrentPage } from '@/core/browser_history'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { getRouteLocation } from '@/core/router'
import { dispatch, getter } from '@/core/state'
import { useUserDataAndTheme } from '@/session/use_user_data_and_theme'
import { httpStatusOk } from '@/shared/retry_request'
import { useIsUnmounted } from '@/shared/use_is_unmounted'
import { useReloadWithRetries } from '@/shared/use_reload_with_retries'
import type { ActivityContext } from './activity_context'
import { activityLayoutConfigs } from './activity_layout_configs'

/** In milliseconds. How often to reload the activities of a live event without the realtime database. */
const reloadInterval = 60_000

/** Loads the activities of the open course or event into the store. Reloads them when they may have changed. */
export function useLoadActivityLists(activityContext: ActivityContext) {
  const { hasLoadFailed } = activityContext
  const { store, activityRoute, pagesWithActivityList, noAccessRoute } = activityContext.config
  const { loadActivities, liveEvent } = activityLayoutConfigs[activityContext.name]
  const route = useRoute()
  const router = useRouter()

  // --- Store ---

  const getStoredActivities = () => getter(`${store}/activities`) as ActivityRecord[]

  function storeActivities(activities: ActivityRecord[], { isLoading }: { isLoading: boolean }) {
    dispatch(`${store}/SET_ACTIVITIES`, [activities])
    dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [activities, isLoading])
  }

  const storeCurrentPosition = () =>
    dispatch(`${store}/SET_ACTIVITY`, [String(route.params.hierarchy_order), String(route.params.id)])

  // --- Requests ---

  /** Returns a string that changes when the user opens another course or event. */
  const getIdsKey = () => JSON.stringify(activityContext.ids)
  let lastRequestId = 0
  /** Id of the request that has loaded the displayed activities. */
  let displayedRequestId = 0
  const isUnmounted = useIsUnmounted()

  /**
   * Loads the activities again. The page shows the old activities until the response arrives.
   * The open activity continues, unless its `uid` is `uidToRestart`.
   *
   * Returns the HTTP status, or 0 without a response. If the response is stale, returns 200, because no retry is needed.
   */
  async function reloadActivities(uidToRestart?: string): Promise<number> {
    const requestedIdsKey = getIdsKey()
    lastRequestId += 1
    const requestId = lastRequestId
    const isStale = () => {
      const hasOpenedOtherCourseOrEvent = requestedIdsKey !== getIdsKey()
      const hasNewerResponse = requestId < displayedRequestId
      return isUnmounted() || hasOpenedOtherCourseOrEvent || hasNewerResponse
    }
    try {
      const activities = await loadActivities(activityContext.ids)
      if (isStale()) return httpStatusOk
      displayedRequestId = requestId
      updatePositionOfOpenActivity(activities)
      const restartOptions = { uidToRestart, isLiveEvent: Boolean(liveEvent) }
      storeActivities(keepActivityUids(activities, getStoredActivities(), restartOptions), { isLoading: false })
      hasLoadFailed.value = false
      return httpStatusOk
    } catch (error) {
      logError(error)
      return isStale() ? httpStatusOk : handleLoadError(error)
    }
  }

  /**
   * Keeps the open activity open if its position in the list has changed, because the company has added or removed other
   * activities. The URL contains the position, so it has to change, too.
   */
  function updatePositionOfOpenActivity(newActivities: ActivityRecord[]) {
    const position = Number(route.params.hierarchy_order)
    const openActivity = findCurrentActivity({ list: getStoredActivities(), position })
    // The list may contain the same activity more than once.
    const newPositions = newActivities
      .filter((activity) => openActivity && getActivityKey(activity) === getActivityKey(openActivity))
      .map(({ hierarchy_order }) => Number(hierarchy_order))
    const [newPosition] = newPositions
    if (newPosition === undefined || newPositions.includes(position)) return
    replaceUrlOfCurrentPage(getActivityRoute(activityContext.config, activityContext.ids, newPosition))
    storeCurrentPosition()
  }

  function handleLoadError(error: unknown): number {
    const hasOldActivities = getStoredActivities().length > 0
    hasLoadFailed.value = !hasOldActivities
    if (!hasOldActivities) storeActivities([], { isLoading: false })
    const status = getErrorResponse(error)?.status ?? 0
    if (status === 404) {
      notify('negative', 'not_allowed_or_page_not_found')
      if (noAccessRoute) void router.replace(getRouteLocation(noAccessRoute))
    }
    return status
  }

  /**
   * Clears the lists before the request. Otherwise the page would show the activities of the previous course until the
   * response arrives, and could save progress for them.
   */
  function clearAndLoadActivities() {
    storeActivities([], { isLoading: true })
    if (activityContext.name === 'course') void withLoadingOverlay(() => reloadActivities())
    else void reloadActivities()
  }

  // --- When the page opens ---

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

  // --- When the activities may have changed ---

  // Without retries, the next activity or the "finish" button could be missing until the user leaves.
  const { reloadWithRetries } = useReloadWithRetries(() => reloadActivities())

  // The user's progress has changed. This event often comes from the background, so show no loading overlay.
  useEventBusListener('getActivities', () => {
    if (getStoredActivities().length) reloadWithRetries()
    else clearAndLoadActivities()
  })
  // The activity with this `uid` has to start again.
  useEventBusListener('forceGetActivities', (uid) => void withLoadingOverlay(() => reloadActivities(uid)))

  watch(
    () => [getIdsKey(), route.params.hierarchy_order],
    ([idsKey], [previousIdsKey]) => {
      // Ignore the change of the route params when the user leaves the activity pages.
      const isActivityPage = route.name === activityRoute || route.name === `trail_${activityRoute}`
      if (!isActivityPage) return
      storeCurrentPosition()
      if (idsKey !== previousIdsKey) clearAndLoadActivities()
    },
  )

  // The activities of an event depend on whether its broadcast is live.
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
