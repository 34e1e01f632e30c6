import { useRoute, useRouter } from 'vue-router'
import { dispatch } from '@/core/state'
import { activityContexts, activityRoute, type ContextName, type ItemIds } from './contexts'

/**
 * Opens an activity of the item that the page shows. The frame takes over the page's list when it knows that the
 * learner comes from there and that it is this item's.
 */
export function useOpenActivity(name: ContextName) {
  const context = activityContexts[name]
  const route = useRoute()
  const router = useRouter()

  return (hierarchy_order: number) => {
    const ids = { ...route.params } as ItemIds
    dispatch('utils/SET_ROUTE_FROM', String(route.name))
    dispatch(`${context.store}/SET_ACTIVITY`, [String(hierarchy_order), String(ids.id)])
    return router.push(activityRoute(context, ids, hierarchy_order))
  }
}
