import type { ActivityRecord } from '@/api/activities'
import { classStatuses } from '@/api/status_codes'
import { t } from '@/texts'
import { isBroadcast as isSession } from '@/content/events/event_broadcast'
import { getMinutesUntil } from '@/core/helpers/data_expiry'
import { $dateUtil } from '@/core/helpers/dates'
import type { EventPageData } from '../event_page_data'
import { doneIcon, getLockReason, getTestStatusIcon } from './common_event_rules'
import type { EventActivityState, EventEvaluationState } from './event_rules'

// The rules for the activities and evaluations on the page of a face-to-face class. A class has one or more sessions, in
// person or online, and each session may have tests.

type PageData = EventPageData<'presentials'>

// --- Activities of a session: the session itself, and its tests ---

/** In minutes. Online sessions open this long before their start, and close this long after their end. */
const sessionMargin = 15

export function getFaceToFaceClassActivityState(activity: ActivityRecord, pageData: PageData): EventActivityState {
  return {
    // A session in person has no page that could be opened.
    clickAction: !isSessionInPerson(activity) && isActivityOpen(activity, pageData) ? 'open' : undefined,
    statusIcon: getStatusIcon(activity, pageData),
    lockReason: getActivityLockReason(activity, pageData),
  }
}

const isSessionInPerson = ({ type_slug }: ActivityRecord) => type_slug === 'presential_event'

const assessmentTypes = [
  'block_test',
  'conventional_test',
  'restart_test',
  'unevaluated_quiz',
  'evaluated_quiz',
  'block_general_test',
  'restart_general_test',
  'reaction_evaluation',
]

function isActivityOpen(activity: ActivityRecord, { event, registration, now }: PageData) {
  if (!registration.isRegistered) return false

  if (assessmentTypes.includes(activity.type_slug)) {
    // All later status codes mean that the class is over.
    const isClassActive = event.status < classStatuses.rejected
    return isClassActive && Boolean(activity.allowed_to_answer && activity.allowed_to_test)
  }

  const hasClassResult = Boolean(event.presential_event_user_result_date)
  if (isSession(activity) || hasClassResult) {
    const hasOpened = getMinutesUntil(activity.transmission_date, now) <= sessionMargin
    return hasOpened && !hasSessionClosed(activity, now)
  }
  // Other content, such as a video, opens shortly before the end of its session, unless the server opens it earlier.
  return Boolean(activity.allowed_to_test) || getMinutesUntil(activity.transmission_date_end, now) <= sessionMargin
}

const hasSessionClosed = (activity: ActivityRecord, now: Date) =>
  getMinutesUntil(activity.transmission_date_end, now) < -sessionMargin

function getStatusIcon(activity: ActivityRecord, { event, now }: PageData) {
  if (!isSession(activity)) return getTestStatusIcon(activity, now)
  if (!activity.user_watch) return undefined
  return Number(event.status) === classStatuses.preScheduled ? { ...doneIcon, color: 'muted' } : doneIcon
}

function getActivityLockReason(activity: ActivityRecord, { event, now }: PageData) {
  const lockReason = getLockReason(activity, now, (date) =>
    $dateUtil.fDateTimeTimezoneFormated(date, activity.timezone || event.timezone),
  )
  if (lockReason) return lockReason
  if (isSession(activity) && hasSessionClosed(activity, now)) {
    const hasSeveralSessions = (event.event_dates ?? []).length > 1
    return hasSeveralSessions
      ? t('this_class_has_already_ended_finish_the_rest_of_the_days_activities')
      : t('this_class_has_already_ended')
  }
  return isSessionInPerson(activity) ? t('attend_this_face_to_face_class_at_the_address_indicated') : undefined
}

// --- Evaluations ---

export function getFaceToFaceClassEvaluationState(
  { allowed_to_answer, answered }: ActivityRecord,
  { isMobile }: PageData,
): EventEvaluationState {
  const canOpen = Boolean(allowed_to_answer || answered)
  return { canOpen, isDimmed: Boolean(answered), showsLockReason: !canOpen && !isMobile }
}
