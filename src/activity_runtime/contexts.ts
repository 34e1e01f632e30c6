import type { RouteParamsGeneric } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import { type CourseIds, readCourse, readEvaluations } from '@/api/courses'
import { buildActivityList } from '@/content/activities/build_activity_list'
import { type ActivityState, disableActivity } from '@/content/activities/rules'
import { readOwnActivities } from '@/content/activities/under_way'
import { type RouteName, routeTo } from '@/core/router'
import { type ActivityComponent, activityComponents } from './components'

/** What differs between the places in which activities are worked through. Each place is a row. */
export interface ActivityContext {
  /** The store module that holds the lists. */
  store: 'activities'
  /** Routes of the activities, plain and inside a trail. */
  routes: { plain: RouteName; inTrail: RouteName }
  /** Routes that fill the lists before they open an activity; they are also where "back" leads. */
  pages: { plain: RouteName; inTrail: RouteName }
  load: (ids: RouteParamsGeneric) => Promise<ActivityRecord[]>
  /** Whether the menu lets nobody open the entry. */
  isClosed: (entry: ActivityRecord, state: ActivityState) => boolean
  components: Record<string, ActivityComponent | undefined>
}

export const activityContexts = {
  course: {
    store: 'activities',
    routes: { plain: 'course_activity', inTrail: 'trail_course_activity' },
    pages: { plain: 'course', inTrail: 'trail_course' },
    async load(params) {
      const ids = params as CourseIds
      // The course itself isn't shown here, but a course that may not be opened closes its activities too.
      const [activities, evaluations] = await Promise.all([readOwnActivities(ids), readEvaluations(ids), readCourse(ids)])
      return buildActivityList(activities, evaluations)
    },
    isClosed: disableActivity,
    components: activityComponents,
  },
} satisfies Record<string, ActivityContext>

export type ContextName = keyof typeof activityContexts

/** The plain or the trail's route, with the trail kept in its parameters. */
export function contextRoute({ plain, inTrail }: ActivityContext['routes'], { id, id_trail }: RouteParamsGeneric, more: RouteParamsGeneric = {}) {
  return id_trail ? routeTo(inTrail, { params: { id_trail, id, ...more } }) : routeTo(plain, { params: { id, ...more } })
}
