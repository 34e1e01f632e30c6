import type { RouteParamsGeneric } from 'vue-router'
import { type CourseIds, readActivities, readCourse, readEvaluations } from '@/api/courses'
import type { ActivityRecord } from '@/api/activities'
import { buildActivityList } from '@/content/activities/build_activity_list'

/** What differs between the places in which activities are worked through. Each place is a row. */
export interface ActivityContext {
  /** Routes of the activities, plain and inside a trail. */
  routes: { plain: string; inTrail: string }
  /** Routes that fill the lists before they open an activity; they are also where "back" leads. */
  pages: { plain: string; inTrail: string }
  load: (ids: RouteParamsGeneric) => Promise<ActivityRecord[]>
}

export const activityContexts = {
  course: {
    routes: { plain: 'course_activity', inTrail: 'trail_course_activity' },
    pages: { plain: 'course', inTrail: 'trail_course' },
    async load(params) {
      const ids = params as CourseIds
      // The course itself isn't shown here, but a course that may not be opened closes its activities too.
      const [activities, evaluations] = await Promise.all([readActivities(ids), readEvaluations(ids), readCourse(ids)])
      return buildActivityList(activities, evaluations)
    },
  },
} satisfies Record<string, ActivityContext>

export type ContextName = keyof typeof activityContexts

/** The plain or the trail's route, with the trail kept in its parameters. */
export function contextRoute({ plain, inTrail }: ActivityContext['routes'], { id, id_trail }: RouteParamsGeneric, more: RouteParamsGeneric = {}) {
  return id_trail ? { name: inTrail, params: { id_trail, id, ...more } } : { name: plain, params: { id, ...more } }
}
