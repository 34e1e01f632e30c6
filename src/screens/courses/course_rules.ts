import type { ActivityRecord } from '@/api/activities'
import type { GroupTrainingRecord } from '@/api/courses'
import { notYetAvailable } from '@/content/activities/rules'

// What the course page offers and what it keeps closed. The activity frame has rules of its own.

export interface CourseView {
  course: GroupTrainingRecord
  /** The selected client lets learners enrol in courses. */
  usesSubscription: boolean
  /** Opened inside a trail, where nobody can enrol. */
  inTrail: boolean
  now: Date
}

const isOpenToAll = ({ course, usesSubscription, inTrail }: CourseView) => !usesSubscription || inTrail || course.is_mandatory

export const mayEnrol = (view: CourseView) => !isOpenToAll(view) && !view.course.is_self_subscribed && !view.course.is_subscribed

/** Only the learner's own enrolment, and only before the first progress. */
export const mayUnenrol = (view: CourseView) => !isOpenToAll(view) && view.course.is_self_subscribed && Number(view.course.user_progress) === 0

const isPending = ({ type_activity, user_watch, user_score, user_play, has_requirement }: ActivityRecord) =>
  !has_requirement && { module: !user_watch, test: !Number(user_score), game: !user_play, reaction_evaluation: false }[type_activity]

/** The start button waits for the date of the first pending module or test; games don't count here. */
export function isStartLocked(activities: ActivityRecord[], now: Date) {
  const first = activities.find((entry) => entry.type_activity !== 'game' && isPending(entry))
  return first !== undefined && notYetAvailable(first, now)
}

/** Where "start" and "continue" lead: the first pending activity, else the first of all. */
export const continueAt = (activities: ActivityRecord[]) => activities.find(isPending)?.hierarchy_order ?? 1

/** Why an activity can't be opened from the course page, and the sign on its card. */
export function activityState(entry: ActivityRecord, view: CourseView) {
  const needsEnrolment = mayEnrol(view) && Number(view.course.user_progress) === 0
  const opensLater = notYetAvailable(entry, view.now)
  const lock = needsEnrolment ? 'enrolment' : opensLater ? 'date' : entry.has_requirement ? 'requirement' : undefined

  const isDone = entry.user_watch || entry.date_approved || entry.user_play
  const hasKnownLock = needsEnrolment || (entry.has_requirement && entry.parent_title)
  const sign = isDone ? { name: 'fas fa-badge-check', color: 'positive' }
    : entry.is_blocked ? { name: 'fas fa-ban', color: 'negative' }
      : opensLater ? { name: 'fas fa-calendar-alt', color: 'grey-6' }
        : hasKnownLock ? { name: 'fas fa-lock', color: 'grey-6' }
          : undefined
  return { lock, sign } as const
}
