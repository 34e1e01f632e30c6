import { computed } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { useGetter } from '@/core/state'
import type { CourseState } from '@/content/activities/rules'

/** The store's lists as the rules read them. */
export function useCourseState() {
  const list = useGetter('activities/activities')
  const menu = useGetter('activities/activities_menu')
  const position = useGetter('activities/hierarchy_order')
  const isMenuLocked = useGetter('activities/block_activities_menu')
  return computed((): CourseState => ({
    list: list.value as ActivityRecord[],
    menu: menu.value as ActivityRecord[],
    position: Number(position.value),
    isMenuLocked: isMenuLocked.value,
    now: new Date(),
  }))
}
