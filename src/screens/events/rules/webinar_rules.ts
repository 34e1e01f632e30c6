import type { ActivityRecord } from '@/api/activities'
import type { WebcastRecord } from '@/api/events'
import { externalWebcastType, liveEventStatuses } from '@/api/status_codes'
import { isBroadcast } from '@/content/events/event_broadcast'
import { getMinutesUntil } from '@/core/helpers/data_expiry'
import { $dateUtil } from '@/core/helpers/dates'
import type { EventPageData } from '../event_page_data'
import { doneIcon, getLockReason, getTestStatusIcon } from './common_event_rules'
import type { EventActivityState, EventBannerButton, EventEvaluationState } from './event_rules'

// The rules for the page of a webinar. A webinar has a broadcast, which users can still watch after its end, and tests.

/** In minutes. Users can open the broadcast this long before its start. */
const earlyEntryMinutes = 10

const minutesPerDay = 24 * 60

// --- Buttons in the banner ---

export function getWebinarBannerButtons(pageData: EventPageData<'webinars'>): EventBannerButton[] {
  const { event, registration, liveStatus, isInTrail } = pageData
  const { isRegistered, result, minutesToStart } = registration
  // Users open a broadcast on an external site from its card, not from the banner.
  if (result || event.webcast_type === externalWebcastType) return []
  if (!isRegistered) return [{ label: 'subscribe', color: 'primary', opens: 'registration' }]

  const buttons: EventBannerButton[] = []
  const hasStarted = minutesToStart < 0
  // After the planned start, a live webinar has the button "live" instead. The host may begin a few minutes early.
  const hasLiveButton = hasStarted && liveStatus === liveEventStatuses.live
  if (!hasLiveButton && minutesToStart <= earlyEntryMinutes)
    buttons.push({ label: 'continue', color: 'primary', opens: 'broadcast' })

  if (!hasStarted) {
    buttons.push({ label: 'unsubscribe', color: 'secondary', opens: 'registration' })
  } else {
    // In a trail, a scheduled webinar counts as live as soon as its start time is over.
    const isLive =
      event.status === liveEventStatuses.live || (isInTrail && event.status === liveEventStatuses.scheduled)
    const startedToday = minutesToStart > -minutesPerDay
    buttons.push({
      label: isLive && startedToday ? 'live' : 'watch',
      color: isLive ? 'positive' : 'negative',
      opens: 'broadcast',
    })
  }
  return buttons
}

// --- Activities: the broadcast and the tests ---

export function getWebinarActivityState(
  activity: ActivityRecord,
  pageData: EventPageData<'webinars'>,
): EventActivityState {
  const { event, now } = pageData
  const clickAction = getClickAction(activity, pageData)
  return {
    clickAction,
    isDimmed:
      clickAction === 'register' ||
      (clickAction === 'open external site' && isTooEarlyToJoinWebinar(activity, pageData)),
    statusIcon: isBroadcast(activity) ? getBroadcastStatusIcon(event) : getTestStatusIcon(activity, now),
    lockReason: getLockReason(activity, now, (date) =>
      $dateUtil.fDateTimezoneFormated(date, activity.timezone || event.timezone),
    ),
  }
}

function getClickAction(
  activity: ActivityRecord,
  pageData: EventPageData<'webinars'>,
): EventActivityState['clickAction'] {
  const { event, registration } = pageData
  if (!registration.isRegistered) return canRegisterForWebinar(event) ? 'register' : undefined
  if (activity.webcast_type === externalWebcastType) return 'open external site'
  if (isBroadcast(activity)) return isTooEarlyToJoinWebinar(activity, pageData) ? undefined : 'open'
  const isTestOpen = event.status !== liveEventStatuses.live && event.user_watch !== false && !activity.is_blocked
  return isTestOpen ? 'open' : undefined
}

/** Whether users can still register. They can't if the webinar took place on an external site and has ended. */
export const canRegisterForWebinar = ({ webcast_type, status }: WebcastRecord) =>
  webcast_type !== externalWebcastType || status !== liveEventStatuses.ended

/** Whether the user is registered, but has to wait for the broadcast. */
export const isTooEarlyToJoinWebinar = (activity: ActivityRecord, { registration, now }: EventPageData<'webinars'>) =>
  registration.isRegistered &&
  isBroadcast(activity) &&
  getMinutesUntil(activity.transmission_date, now) > earlyEntryMinutes

const getBroadcastStatusIcon = ({ status, user_watch }: WebcastRecord) =>
  user_watch && status !== liveEventStatuses.live ? doneIcon : undefined

// --- Evaluations ---

export function getWebinarEvaluationState(
  { allowed_to_answer, answered }: ActivityRecord,
  { event, registration }: EventPageData<'webinars'>,
): EventEvaluationState {
  const hasEnded = event.status === liveEventStatuses.ended
  return {
    canOpen: registration.isRegistered && hasEnded && Boolean(allowed_to_answer || answered),
    isDimmed: !allowed_to_answer,
    showsLockReason: !allowed_to_answer || event.status === liveEventStatuses.live,
  }
}
