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
//
// `event.status` is the status at the time when the event was loaded, and `liveStatus` is the current one. They only differ
// until the event has been reloaded.

type PageData = EventPageData<'webinars'>

/** In minutes. Users can open the broadcast this long before its start. */
const earlyEntryMinutes = 10

const minutesPerDay = 24 * 60

// --- Buttons in the banner ---

export function getWebinarBannerButtons(pageData: PageData): EventBannerButton[] {
  const { event, registration, liveStatus } = pageData
  const { isRegistered, result, minutesToStart } = registration
  // Users open a broadcast on an external site from its card, not from the banner.
  if (result || event.webcast_type === externalWebcastType) return []
  if (!isRegistered) return [{ label: 'subscribe', color: 'primary', opens: 'registration' }]

  // This button opens the broadcast, even if only a test is left. This is deliberate, see docs/behaviour.md.
  const continueButton: EventBannerButton = { label: 'continue', color: 'primary', opens: 'broadcast' }
  const hasStarted = minutesToStart < 0
  if (!hasStarted) {
    const unsubscribeButton: EventBannerButton = { label: 'unsubscribe', color: 'secondary', opens: 'registration' }
    return minutesToStart <= earlyEntryMinutes ? [continueButton, unsubscribeButton] : [unsubscribeButton]
  }
  const watchButton = getWatchButton(pageData)
  return liveStatus === liveEventStatuses.live ? [watchButton] : [continueButton, watchButton]
}

/** Returns the button that opens the broadcast after the planned start. */
function getWatchButton({ event, registration, isInTrail }: PageData): EventBannerButton {
  // In a trail, a scheduled webinar counts as live as soon as its start time is over.
  const isLive = event.status === liveEventStatuses.live || (isInTrail && event.status === liveEventStatuses.scheduled)
  const startedInLast24Hours = registration.minutesToStart > -minutesPerDay
  return {
    label: isLive && startedInLast24Hours ? 'live' : 'watch',
    color: isLive ? 'positive' : 'negative',
    opens: 'broadcast',
  }
}

// --- Activities: the broadcast and the tests ---

export function getWebinarActivityState(activity: ActivityRecord, pageData: PageData): EventActivityState {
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

function getClickAction(activity: ActivityRecord, pageData: PageData): EventActivityState['clickAction'] {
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
export const isTooEarlyToJoinWebinar = (activity: ActivityRecord, { registration, now }: PageData) =>
  registration.isRegistered &&
  isBroadcast(activity) &&
  getMinutesUntil(activity.transmission_date, now) > earlyEntryMinutes

const getBroadcastStatusIcon = ({ status, user_watch }: WebcastRecord) =>
  user_watch && status !== liveEventStatuses.live ? doneIcon : undefined

// --- Evaluations ---

export function getWebinarEvaluationState(
  { allowed_to_answer, answered }: ActivityRecord,
  { event, registration }: PageData,
): EventEvaluationState {
  const hasEnded = event.status === liveEventStatuses.ended
  return {
    canOpen: registration.isRegistered && hasEnded && Boolean(allowed_to_answer || answered),
    isDimmed: !allowed_to_answer,
    showsLockReason: !allowed_to_answer || event.status === liveEventStatuses.live,
  }
}
