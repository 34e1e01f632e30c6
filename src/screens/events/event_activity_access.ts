import type { ActivityRecord } from '@/api/activities'
import type { EventKind, PresentialEventRecord, WebcastRecord } from '@/api/events'
import { classStatuses, externalWebcastType, liveEventStatuses } from '@/api/status_codes'
import { isActivityNotYetAvailable } from '@/content/activities/activity_rules'
import { getEventKindConfig } from '@/content/events/event_kinds'
import { $dateUtil } from '@/core/helpers/dates'
import { type EventPageData, getEventRegistrationState } from './event_page_data'

// Rules that decide which activities of an event the user can open: the broadcast or meeting
// itself, tests and evaluations.

/** What a click on an activity does. `undefined` means that the activity can't be clicked. */
type EventActivityAction = 'open' | 'open external site' | 'register' | undefined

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

const getMinutesUntil = (date: string | undefined, now: Date) => (Date.parse(date ?? '') - now.getTime()) / 60_000
const isBroadcast = ({ hierarchy_order }: ActivityRecord) => hierarchy_order === 1

function isClassActivityOpen(activity: ActivityRecord, pageData: EventPageData) {
  const { status, presential_event_user_result_date } = pageData.event as PresentialEventRecord
  if (!getEventRegistrationState(pageData).registered) return false
  if (assessmentTypes.includes(activity.type_slug))
    return status < classStatuses.rejected && Boolean(activity.allowed_to_answer && activity.allowed_to_test)
  const minutesToStart = getMinutesUntil(activity.transmission_date, pageData.now)
  const minutesToEnd = getMinutesUntil(activity.transmission_date_end, pageData.now)
  if (isBroadcast(activity) || presential_event_user_result_date) return minutesToStart <= 15 && !(minutesToEnd < -15)
  return activity.allowed_to_test || minutesToEnd <= 15
}

/** Whether the user is registered, but has to wait for the broadcast. It opens 10 minutes before the start. */
export const isTooEarlyToJoinBroadcast = (activity: ActivityRecord | undefined, pageData: EventPageData) =>
  activity !== undefined &&
  isBroadcast(activity) &&
  getEventRegistrationState(pageData).registered &&
  getMinutesUntil(activity.transmission_date, pageData.now) > 10

/** Whether users can still register for a webinar. If a webinar on an external site has ended, they can't. */
export const canRegisterForWebinar = ({ webcast_type, status }: WebcastRecord) =>
  !(webcast_type === externalWebcastType && status === liveEventStatuses.ended)

function getWebinarActivityAction(activity: ActivityRecord, pageData: EventPageData): EventActivityAction {
  const webinar = pageData.event as WebcastRecord
  if (!getEventRegistrationState(pageData).registered) return canRegisterForWebinar(webinar) ? 'register' : undefined
  if (activity.webcast_type === externalWebcastType) return 'open external site'
  const isOpen = isBroadcast(activity)
    ? !isTooEarlyToJoinBroadcast(activity, pageData)
    : webinar.status !== liveEventStatuses.live && webinar.user_watch !== false && !activity.is_blocked
  return isOpen ? 'open' : undefined
}

function isLiveClassActivityOpen(activity: ActivityRecord, { now, liveStatus }: EventPageData) {
  if (!isBroadcast(activity)) return liveStatus === liveEventStatuses.ended && activity.allowed_to_test
  return (
    activity.live_class_user_subscribed !== false &&
    liveStatus !== liveEventStatuses.ended &&
    !(getMinutesUntil(activity.transmission_date, now) > 15)
  )
}

const activityActionGetters: Record<
  EventKind,
  (activity: ActivityRecord, pageData: EventPageData) => EventActivityAction
> = {
  // An in-person class (`presential_event`) has no page to open.
  presentials: (activity, pageData) =>
    activity.type_slug !== 'presential_event' && isClassActivityOpen(activity, pageData) ? 'open' : undefined,
  webinars: getWebinarActivityAction,
  live_classes: (activity, pageData) => (isLiveClassActivityOpen(activity, pageData) ? 'open' : undefined),
}

export const getEventActivityAction = (activity: ActivityRecord, pageData: EventPageData): EventActivityAction =>
  activityActionGetters[pageData.kind](activity, pageData)

/**
 * Whether the activity's card is dimmed, as if the activity weren't available yet. Some dimmed
 * cards can still be clicked.
 */
export function isEventActivityDimmed(activity: ActivityRecord, pageData: EventPageData) {
  if (pageData.kind === 'presentials') return !isClassActivityOpen(activity, pageData)
  const action = getEventActivityAction(activity, pageData)
  return action === 'open external site' ? isTooEarlyToJoinBroadcast(activity, pageData) : action !== 'open'
}

const doneIcon = { name: 'fas fa-badge-check', color: 'positive' }

/** Returns the status icon for an activity's card. */
export function getEventActivityStatusIcon(activity: ActivityRecord, { kind, event, now, liveStatus }: EventPageData) {
  if (isBroadcast(activity)) {
    const isWatched = {
      presentials: () => activity.user_watch,
      webinars: () => event.status !== liveEventStatuses.live && (event as WebcastRecord).user_watch,
      live_classes: () => liveStatus !== liveEventStatuses.live && activity.user_watch,
    }[kind]()
    return isWatched
      ? {
          ...doneIcon,
          color: kind === 'presentials' && event.status === classStatuses.preScheduled ? 'muted' : doneIcon.color,
        }
      : undefined
  }
  if (activity.user_watch || activity.date_approved) return doneIcon
  if (activity.is_blocked) return { name: 'fas fa-ban', color: 'negative' }
  if (isActivityNotYetAvailable(activity, now)) return { name: 'fas fa-calendar-alt', color: 'grey-6' }
  return activity.has_requirement && activity.parent_title ? { name: 'fas fa-lock', color: 'grey-6' } : undefined
}

/** Returns why an activity is locked: a text key and, for some reasons, a date or title to show after the text. */
export function getEventActivityLockReason(activity: ActivityRecord, { kind, event, now }: EventPageData) {
  if (isActivityNotYetAvailable(activity, now)) {
    const { fDateTimezoneFormated, fDateTimeTimezoneFormated } = $dateUtil
    const formatDate = kind === 'presentials' ? fDateTimeTimezoneFormated : fDateTimezoneFormated
    return ['available_in', formatDate(activity.avaliable_in, activity.timezone || event.timezone)] as const
  }
  if (activity.has_requirement && activity.parent_title) return ['requirement', activity.parent_title] as const
  if (kind !== 'presentials') return undefined
  if (isBroadcast(activity) && getMinutesUntil(activity.transmission_date_end, now) < -15) {
    const hasSeveralSessions = getEventKindConfig(kind).dates(event).length > 1
    return [
      hasSeveralSessions
        ? 'this_class_has_already_ended_finish_the_rest_of_the_days_activities'
        : 'this_class_has_already_ended',
    ] as const
  }
  return activity.type_slug === 'presential_event'
    ? (['attend_this_face_to_face_class_at_the_address_indicated'] as const)
    : undefined
}

// --- Evaluations ---

/**
 * Returns whether an evaluation's card is dimmed, can be clicked, and shows why the evaluation is
 * locked. Some dimmed cards can still be clicked.
 */
export function getEvaluationCardState({ allowed_to_answer, answered }: ActivityRecord, pageData: EventPageData) {
  const { kind, event, isMobile } = pageData
  const canRead = Boolean(allowed_to_answer || answered)
  if (kind === 'webinars') {
    const { registered } = getEventRegistrationState(pageData)
    const isLocked = !allowed_to_answer || event.status === liveEventStatuses.live
    return {
      isDimmed: !registered || isLocked,
      canOpen: registered && canRead && event.status === liveEventStatuses.ended,
      showsLockReason: isLocked,
    }
  }
  const isAnsweredInClass = kind === 'presentials' && Boolean(answered)
  return { isDimmed: !canRead || isAnsweredInClass, canOpen: canRead, showsLockReason: !canRead && !isMobile }
}
