import type { ActivityRecord } from '@/api/activities'
import { type CourseIds, readActivities } from '@/api/courses'
import { readAsLeft } from '../sender'

/** How reports name an activity: ids are unique only inside a kind. */
export const aboutActivity = ({ type_activity, type_id }: Pick<ActivityRecord, 'type_activity' | 'type_id'>) => `${type_activity}/${type_id}`

/** The course's activities as the learner left them. */
export const readOwnActivities = (ids: CourseIds) => readAsLeft(() => readActivities(ids), aboutActivity)
