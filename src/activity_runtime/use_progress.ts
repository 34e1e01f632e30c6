import { onUnmounted } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { courseProgress } from '@/api/courses'
import type { Delivery } from '@/api/delivery'
import { aboutActivity } from '@/content/activities/under_way'
import { send, sendKept } from '@/content/sender'
import { dispatch } from '@/core/state'
import { usePlace } from './place'

type Change = Partial<ActivityRecord> & { total_time?: number | string }

/** Notes in the list what the learner has reached, and tells the server. The list doesn't wait for the answer. */
export function useProgress(activity: ActivityRecord) {
  const { context: { store }, ids } = usePlace()

  /** Lays the change over the activity in the list, if the list still holds it. */
  const patch = (change: Change) => dispatch(`${store}/SET_ACTIVITY_DATA`, [activity, change])

  function tell(delivery: Delivery, change: Change, isFinished: boolean) {
    patch(change)
    return send({ about: aboutActivity(ids, activity), delivery, change, isFinished })
  }

  // Leaving is a moment to try again what has failed.
  onUnmounted(sendKept)

  return {
    patch,
    tell,
    /** How far the learner has come. */
    report: (fields: Change = {}) => tell(courseProgress(ids, activity.type_id, fields), fields, false),
    /** The learner has come to the end. */
    finish: (fields: Change = {}) => tell(courseProgress(ids, activity.type_id, fields), { ...fields, user_watch: true }, true),
  }
}
