import type { ActivityRecord } from '@/api/activities'
import { readCourse, readEvaluations } from '@/api/courses'
import { buildActivityList } from '@/content/activities/build_activity_list'
import type { ContextName, ItemIds } from '@/content/activities/contexts'
import { type ActivityState, disableActivity } from '@/content/activities/rules'
import { readOwnActivities } from '@/content/activities/under_way'
import { type ActivityComponent, activityComponents } from './components'

/** What the frame alone needs of a context. What pages need too stands in `content/activities/contexts.ts`. */
export interface Frame {
  load: (ids: ItemIds) => Promise<ActivityRecord[]>
  /** Whether the menu lets nobody open the entry. */
  isClosed: (entry: ActivityRecord, state: ActivityState) => boolean
  components: Record<string, ActivityComponent | undefined>
}

export const frames = {
  course: {
    async load(ids) {
      // The course itself isn't shown here, but a course that may not be opened closes its activities too.
      const [activities, evaluations] = await Promise.all([readOwnActivities(ids), readEvaluations(ids), readCourse(ids)])
      return buildActivityList(activities, evaluations)
    },
    isClosed: disableActivity,
    components: activityComponents,
  },
} satisfies Partial<Record<ContextName, Frame>>

export type FrameName = keyof typeof frames
