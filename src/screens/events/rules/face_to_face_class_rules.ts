import type { ActivityRecord } from '@/api/activities'
import type { PresentialEventRecord } from '@/api/events'
import { classStatuses } from '@/api/status_codes'
import { t } from '@/texts'
import { isBroadcast as isSession } from '@/content/events/event_broadcast'
import { type EventRegistrationState, lateRegistrationMinutes } from '@/content/events/event_registration'
import { getMinutesUntil } from '@/core/helpers/data_expiry'
import { $dateUtil } from '@/core/helpers/dates'
import type { EventPageData } from '../event_page_data'
import { doneIcon, getButtonBeforeStart, getLockReason, getTestStatusIcon } from './common_event_rules'
import type { EventActivityState, EventBannerButton, EventEvaluationState } from './event_rules'

// The rules for the page of a face-to-face class. A class has one or more sessions, in person or online, and each session
// may have tests.

// --- Buttons in the banner. They only depend on the first session. ---

export function getFaceToFaceClassBannerButtons({
  event,
  registration,
  now,
}: EventPageData<'presentials'>): EventBannerButton[] {
  const { isRegistered, result, minutesToStart, startsToday } = registration
  const hasNoDate = Number.isNaN(minutesToStart)
  if (result || hasNoDate) return []

  const hasStarted = minutesToStart < 0
  if (!hasStarted) {
    const isCancelled = Number(event.status) === classStatuses.cancelled
    return [isCancelled ? getStatusLabel(event, now) : getButtonBeforeStart(registration)]
  }
  const isRegistrationOpen = startsToday && minutesToStart >= -lateRegistrationMinutes
  if (isRegistrationOpen) return [getButtonAfterStart(event, registration, now)]
  return isRegistered ? [getStatusLabel(event, now)] : []
}

/**
 * Returns the button for the first minutes of a class. Users can still register or withdraw, but the button shows the
 * status of the class.
 */
function getButtonAfterStart(
  event: PresentialEventRecord,
  { isRegistered, isFull, isInvitedOnly }: EventRegistrationState,
  now: Date,
): EventBannerButton {
  if (isFull && !isRegistered) return { label: 'no_vacancy', color: 'negative' }
  const { label, color } = getStatusLabelAfterStart(event, now)
  const opens = isInvitedOnly ? undefined : 'registration'
  if (isRegistered) return { label, color, opens }
  return {
    label: Number(event.status) === classStatuses.inProgress ? 'subscribe' : 'transmission_finished',
    color,
    opens,
  }
}

function getStatusLabelAfterStart(event: PresentialEventRecord, now: Date): EventBannerButton {
  switch (Number(event.status)) {
    case classStatuses.scheduled: // The host may have forgotten to start the class.
    case classStatuses.inProgress:
      return statusLabels[classStatuses.inProgress]
    case classStatuses.intermission:
      return statusLabels[classStatuses.intermission]
    case classStatuses.awaitingResults:
      return statusLabels[classStatuses.awaitingResults]
    default:
      return { ...getStatusLabel(event, now), color: 'negative' }
  }
}

type ClassStatus = (typeof classStatuses)[keyof typeof classStatuses]

/** The label for each status. The type checker reports a status without a row. The server may also send other values. */
const statusLabels: Record<number, EventBannerButton | undefined> & Record<ClassStatus, EventBannerButton> = {
  [classStatuses.preScheduled]: { label: 'pre_scheduled', color: 'grey-6' },
  [classStatuses.scheduled]: { label: 'scheduled', color: 'grey-6' },
  [classStatuses.inProgress]: { label: 'in_progress', color: 'positive' },
  [classStatuses.intermission]: { label: 'intermission', color: 'warning' },
  [classStatuses.awaitingResults]: { label: 'awaiting_results', color: 'info' },
  [classStatuses.rejected]: { label: 'reproved', color: 'negative' },
  [classStatuses.cancelled]: { label: 'canceled', color: 'negative' },
  [classStatuses.finished]: { label: 'finished', color: 'positive' },
  [classStatuses.template]: { label: 'model', color: 'grey-6' },
}

function getStatusLabel({ status, event_dates }: PresentialEventRecord, now: Date): EventBannerButton {
  const isFirstSessionRunning = new Date(event_dates?.[0]?.hr_end ?? 0) > now
  if (Number(status) === classStatuses.intermission && isFirstSessionRunning)
    return statusLabels[classStatuses.inProgress]
  return statusLabels[Number(status)] ?? statusLabels[classStatuses.preScheduled]
}

// --- Activities of a session: the session itself, and its tests ---

/** In minutes. Online sessions open this long before their start, and close this long after their end. */
const sessionMargin = 15

export function getFaceToFaceClassActivityState(
  activity: ActivityRecord,
  pageData: EventPageData<'presentials'>,
): EventActivityState {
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

function isActivityOpen(activity: ActivityRecord, { event, registration, now }: EventPageData<'presentials'>) {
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

function getStatusIcon(activity: ActivityRecord, { event, now }: EventPageData<'presentials'>) {
  if (!isSession(activity)) return getTestStatusIcon(activity, now)
  if (!activity.user_watch) return undefined
  return Number(event.status) === classStatuses.preScheduled ? { ...doneIcon, color: 'muted' } : doneIcon
}

function getActivityLockReason(activity: ActivityRecord, { event, now }: EventPageData<'presentials'>) {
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
  { isMobile }: EventPageData<'presentials'>,
): EventEvaluationState {
  const canOpen = Boolean(allowed_to_answer || answered)
  return { canOpen, isDimmed: Boolean(answered), showsLockReason: !canOpen && !isMobile }
}
