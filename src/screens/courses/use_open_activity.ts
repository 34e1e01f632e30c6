import type { Router } from 'vue-router'
import { dispatch } from '@/core/state'

/** Opens an activity of the shown course. The frame takes the page's list when it knows where the learner comes from. */
export const useOpenActivity = (router: Router) => (hierarchy_order: number) => {
  const { name, params: { id, id_trail } } = router.currentRoute.value
  dispatch('utils/SET_ROUTE_FROM', String(name))
  return router.push(id_trail
    ? { name: 'trail_course_activity', params: { id_trail, id, hierarchy_order } }
    : { name: 'course_activity', params: { id, hierarchy_order } })
}
