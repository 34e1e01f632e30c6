import type { ActivityRecord } from '@/api/activities'
import type { PathParams } from '@/core/http/path_params'
import { useActivityContext } from '../activity_context'

/** Returns the course or event of a test, and all `ids` that requests about the test need. */
export function useAssessmentContext(assessment: ActivityRecord) {
  const { id, type_id, event_date_test_id } = assessment
  const { config, ids: courseOrEventIds } = useActivityContext()
  const ids = { ...courseOrEventIds, type_id, event_date_test_id, evaluation_id: id } as PathParams
  return { config, context: config.assessments, courseOrEventIds, ids }
}
