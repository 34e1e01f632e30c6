import type { Router } from 'vue-router'
import { dispatch } from '@/core/state'

/** Opens an activity of the shown course. The frame takes the page's list when it knows that it comes from there and is of this course. */
export const useOpenActivity = (router: Router) => (hierarchy_order: number) => {
  const { name, params: { id, id_trail } } = router.currentRoute.value
  dispatch('utils/SET_ROUTE_FROM', String(name))
  dispatch('activities/SET_ACTIVITY', [String(hierarchy_order), String(id)])
  return router.push(id_trail
    ? { name: 'trail_course_activity', params: { id_trail, id, hierarchy_order } }
    : { name: 'course_activity', params: { id, hierarchy_order } })
}
