import type { ActivityRecord } from '@/api/activities'
import type { GroupTrainingRecord } from '@/api/courses'
import { isEvaluationForm } from '@/content/activities/activity_rules'
import { $eventBus } from '@/core/event_bus'
import { getter } from '@/core/state'
import type { CourseContents } from './use_course_from_route'

// Without a connection, the native app shows the last course again, so that users can go from one downloaded lesson to the
// next.

interface DisplayedCourse {
  /** The path of the course page. It differs inside a trail. */
  path: string
  course: GroupTrainingRecord
  contents: CourseContents
}

/** The course that was displayed last. */
let lastCourse: DisplayedCourse | undefined
$eventBus.on('sessionEnds', () => {
  lastCourse = undefined
})

export function saveLastCourse(displayedCourse: DisplayedCourse) {
  lastCourse = displayedCourse
}

/** Returns the last course if it has this path. */
export const findLastCourse = (path: string) => (lastCourse?.path === path ? lastCourse : undefined)

/** Adds the user's progress to the last course. The activity pages have only saved it in the store. */
export function updateLastCourse() {
  const storedActivities = getter('activities/activities') as ActivityRecord[]
  /** The course whose activities the user has opened. */
  const openedCourseId = getter('activities/id')
  if (!lastCourse || String(openedCourseId) !== String(lastCourse.course.id) || !storedActivities.length) return
  lastCourse.contents.activities = storedActivities.filter((activity) => !isEvaluationForm(activity))
  lastCourse.contents.evaluations = storedActivities.filter(isEvaluationForm)
}
