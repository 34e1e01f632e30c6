import type { ActivityRecord } from '@/api/activities'
import type { PathParams } from '@/core/http/path_params'
import { useActivityContext } from '../activity_context'

/**
 * Returns what a test or evaluation needs for its requests:
 * - `config`: the settings for the activities of its course or event.
 * - `context`: the kind of its course or event, such as "webinar".
 * - `courseOrEventIds`: the ids of its course or event.
 * - `assessmentIds`: these ids, and its own.
 */
export function useAssessmentContext(activity: ActivityRecord) {
  const { config, ids: courseOrEventIds } = useActivityContext()
  const assessmentIds = {
    ...courseOrEventIds,
    // `type_id` is the id of a test. In a face-to-face class, it is `event_date_test_id`.
    type_id: activity.type_id,
    event_date_test_id: activity.event_date_test_id,
    evaluation_id: activity.id,
  } as PathParams
  return { config, context: config.assessments, courseOrEventIds, assessmentIds }
}
