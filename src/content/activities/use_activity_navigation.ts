import { useRoute, useRouter } from 'vue-router'
import { dispatch } from '@/core/state'
import {
  type ActivityContextName,
  activityContexts,
  getActivityRoute,
  type CourseOrEventIds,
} from './activity_contexts'

/**
 * Returns a function that opens an activity from the page of its course or event.
 * The function also saves the current route in the store, so that `ActivityLayout` doesn't load the activities again.
 */
export function useActivityNavigation(contextName: ActivityContextName) {
  const context = activityContexts[contextName]
  const route = useRoute()
  const router = useRouter()

  return (hierarchy_order: number) => {
    const ids = { ...route.params } as CourseOrEventIds
    dispatch('utils/SET_ROUTE_FROM', String(route.name))
    dispatch(`${context.store}/SET_ACTIVITY`, [String(hierarchy_order), String(ids.id)])
    return router.push(getActivityRoute(context, ids, hierarchy_order))
  }
}
