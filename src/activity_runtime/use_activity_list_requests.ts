import { useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import { getActivityRoute } from '@/content/activities/activity_contexts'
import { getActivityKey, keepActivityUids } from '@/content/activities/activity_list'
import { findCurrentActivity } from '@/content/activities/activity_rules'
import { replaceUrlOfCurrentPage } from '@/core/browser_history'
import { getErrorResponse } from '@/core/http'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { getRouteLocation } from '@/core/router'
import { dispatch, getter } from '@/core/state'
import { isTemporaryError } from '@/shared/retry_request'
import { useIsUnmounted } from '@/shared/use_is_unmounted'
import type { ActivityContext } from './activity_context'
import { activityLayoutConfigs } from './activity_layout_configs'

/**
 * Requests the activities of the open course or event, and puts the response into the store.
 * `useLoadActivityLists` decides when this is necessary.
 */
export function useActivityListRequests(activityContext: ActivityContext) {
  const { config, hasLoadFailed } = activityContext
  const { loadActivities, liveEvent } = activityLayoutConfigs[activityContext.name]
  const route = useRoute()
  const router = useRouter()
  const isUnmounted = useIsUnmounted()

  /** When the displayed activities were requested: `performance.now()`. Responses to older requests are ignored. */
  let displayedListRequestedAt = 0

  const getStoredActivities = () => getter(`${config.store}/activities`) as ActivityRecord[]

  function storeActivities(activities: ActivityRecord[], { isLoading }: { isLoading: boolean }) {
    dispatch(`${config.store}/SET_ACTIVITIES`, [activities])
    dispatch(`${config.store}/SET_ACTIVITIES_MENU_LOADING`, [activities, isLoading])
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

  /**
   * Loads the activities again. The page shows the old activities until the response arrives.
   * The open activity continues, unless its `uid` is `uidToRestart`.
   *
   * Returns 'retry' if the request has failed, but may succeed later.
   */
  async function reloadActivities(uidToRestart?: string): Promise<'retry' | undefined> {
    const requestedAt = performance.now()
    const isStale = () => isUnmounted() || requestedAt < displayedListRequestedAt
    try {
      const activities = await loadActivities(activityContext.ids)
      if (isStale()) return
      displayedListRequestedAt = requestedAt
      displayActivities(activities, uidToRestart)
    } catch (error) {
      logError(error)
      if (isStale()) return
      handleLoadError(error)
      if (isTemporaryError(error)) return 'retry'
    }
  }

  function displayActivities(activities: ActivityRecord[], uidToRestart?: string) {
    const position = Number(route.params.hierarchy_order)
    const newPosition = findNewPosition(position, getStoredActivities(), activities)
    if (newPosition !== undefined) changePosition(newPosition)
    const restartOptions = { uidToRestart, isLiveEvent: Boolean(liveEvent) }
    storeActivities(keepActivityUids(activities, getStoredActivities(), restartOptions), { isLoading: false })
    hasLoadFailed.value = false
  }

  /** The URL contains the position of the open activity, so it has to change, too. */
  function changePosition(newPosition: number) {
    replaceUrlOfCurrentPage(getActivityRoute(config, activityContext.ids, newPosition))
    dispatch(`${config.store}/SET_ACTIVITY`, [String(newPosition), String(route.params.id)])
  }

  function handleLoadError(error: unknown) {
    const hasOldActivities = getStoredActivities().length > 0
    hasLoadFailed.value = !hasOldActivities
    if (!hasOldActivities) storeActivities([], { isLoading: false })
    if (getErrorResponse(error)?.status === 404) {
      notify('negative', 'not_allowed_or_page_not_found')
      if (config.noAccessRoute) void router.replace(getRouteLocation(config.noAccessRoute))
    }
  }

  return { clearAndLoadActivities, reloadActivities }
}

/**
 * Returns the new position of the open activity if it has changed, because the company has added or removed other
 * activities. The open activity then stays open.
 */
function findNewPosition(position: number, oldList: ActivityRecord[], newList: ActivityRecord[]): number | undefined {
  const openActivity = findCurrentActivity({ list: oldList, position })
  if (!openActivity) return undefined
  // The list may contain the same activity more than once.
  const newPositions = newList
    .filter((activity) => getActivityKey(activity) === getActivityKey(openActivity))
    .map(({ hierarchy_order }) => Number(hierarchy_order))
  return newPositions.includes(position) ? undefined : newPositions[0]
}
