import type { ActivityRecord } from '@/api/activities'
import type { Ids } from '@/core/http/address'
import { usePlace } from '../place'

/** Where the assessment is taken, and all ids that its addresses may need. */
export function useAssessment({ id, type_id, event_date_test_id }: ActivityRecord) {
  const { context, ids: item } = usePlace()
  return { context, item, at: context.assessments, ids: { ...item, type_id, event_date_test_id, evaluation_id: id } as Ids }
}
