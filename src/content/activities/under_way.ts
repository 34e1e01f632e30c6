import type { ActivityRecord } from '@/api/activities'
import { type CourseIds, readActivities } from '@/api/courses'
import { readAsLeft } from '../kept_reports'

/** How reports name an activity: its id is unique only inside a course and a kind. */
export const aboutActivity = ({ id }: Pick<CourseIds, 'id'>, { type_activity, type_id }: Pick<ActivityRecord, 'type_activity' | 'type_id'>) =>
  `course/${id}/${type_activity}/${type_id}`

/** The course's activities as the learner left them. */
export const readOwnActivities = (ids: CourseIds) => readAsLeft(() => readActivities(ids), (activity) => aboutActivity(ids, activity))
