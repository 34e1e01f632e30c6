import { useRoute } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import type { AssessmentContext } from '@/api/assessments'
import type { Ids } from '@/core/http/address'

/** The frames' routes; the trail's have the same names behind "trail_". */
const contexts: Record<string, AssessmentContext> = {
  course_activity: 'course',
  live_class_activity: 'live_class',
  presential_activity: 'presential',
  presential_webinar_activity: 'presential',
  presential_live_class_activity: 'presential',
  presential_reactions_activity: 'presential',
  webinar_activity: 'webinar',
}

/** Where the assessment is taken, and the ids of its addresses. Fixed at the start: the route may change before the last answer. */
export function usePlace({ id, type_id, event_date_test_id }: ActivityRecord) {
  const { name, params } = useRoute()
  const ids = { ...params, type_id, event_date_test_id, evaluation_id: id } as Ids
  return { params, context: contexts[String(name).replace(/^trail_/, '')]!, ids }
}
