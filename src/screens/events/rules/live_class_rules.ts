import type { ActivityRecord } from '@/api/activities'
import type { LiveClassRecord } from '@/api/events'
import { liveEventStatuses } from '@/api/status_codes'
import { isBroadcast, isLiveClassBroadcastOpen, liveClassEarlyEntryMinutes } from '@/content/events/event_broadcast'
import { type EventRegistrationState, lateRegistrationMinutes } from '@/content/events/event_registration'
import { $dateUtil } from '@/core/helpers/dates'
import type { EventPageData } from '../event_page_data'
import { doneIcon, getButtonBeforeStart, getLockReason, getTestStatusIcon } from './common_event_rules'
import type { EventActivityState, EventBannerButton, EventEvaluationState } from './event_rules'

// The rules for the page of a live class. A live class has a broadcast, which users can only watch live, and tests.
//
// `event.status` is the status at the time when the event was loaded, and `liveStatus` is the current one. They only differ
// until the event has been reloaded. Both are already `live` long before the start, and until the host ends the class.

type PageData = EventPageData<'live_classes'>

// --- Buttons in the banner ---

export function getLiveClassBannerButtons(pageData: PageData): EventBannerButton[] {
  if (pageData.registration.result) return []
  return [getContinueButton(pageData), getRegistrationButton(pageData)].filter((button) => button !== undefined)
}

/** Returns the button that opens the broadcast. Phones hide it after the end of the class, desktops hide it before the end. */
function getContinueButton({ event, registration, isMobile }: PageData): EventBannerButton | undefined {
  const isLive = event.status === liveEventStatuses.live
  const hasEnded = event.status === liveEventStatuses.ended
  const isHidden = isMobile ? hasEnded : isLive
  if (!registration.isRegistered || isHidden) return undefined
  const isTooEarly = isLive && registration.minutesToStart > liveClassEarlyEntryMinutes
  return { label: 'continue', color: 'primary', opens: 'broadcast', disabled: isTooEarly }
}

function getRegistrationButton({ event, registration, liveStatus }: PageData): EventBannerButton | undefined {
  if (liveStatus !== liveEventStatuses.live) return undefined
  if (registration.minutesToStart >= 0) return getButtonBeforeStart(registration)
  return registration.startsToday ? getButtonAfterStart(event, registration) : undefined
}

/** On the day of the class, after its start. Registered users can't withdraw any more, but open the broadcast. */
function getButtonAfterStart(
  { status }: LiveClassRecord,
  { isRegistered, isFull, isInvitedOnly, minutesToStart }: EventRegistrationState,
): EventBannerButton {
  const isLive = status === liveEventStatuses.live
  const color = isLive ? 'positive' : 'negative'
  if (isRegistered) return { label: isLive ? 'live' : 'transmission_finished', color, opens: 'broadcast' }
  if (isFull) return { label: 'no_vacancy', color: 'negative' }
  if (isInvitedOnly) return { label: 'registered', color }
  const isRegistrationOpen = minutesToStart >= -lateRegistrationMinutes
  return isRegistrationOpen ? { label: 'subscribe', color, opens: 'registration' } : { label: 'done', color }
}

// --- Activities: the broadcast and the tests ---

export function getLiveClassActivityState(activity: ActivityRecord, pageData: PageData): EventActivityState {
  const { event, now, liveStatus } = pageData
  const isOpen = isBroadcast(activity)
    ? isLiveClassBroadcastOpen(activity, liveStatus, now)
    : isTestOpen(activity, pageData)
  return {
    clickAction: isOpen ? 'open' : undefined,
    statusIcon: isBroadcast(activity) ? getBroadcastStatusIcon(activity, pageData) : getTestStatusIcon(activity, now),
    lockReason: getLockReason(activity, now, (date) =>
      $dateUtil.fDateTimezoneFormated(date, activity.timezone || event.timezone),
    ),
  }
}

const isTestOpen = (test: ActivityRecord, { liveStatus }: PageData) =>
  liveStatus === liveEventStatuses.ended && Boolean(test.allowed_to_test)

const getBroadcastStatusIcon = (broadcast: ActivityRecord, { liveStatus }: PageData) =>
  broadcast.user_watch && liveStatus !== liveEventStatuses.live ? doneIcon : undefined

// --- Evaluations ---

export function getLiveClassEvaluationState(
  { allowed_to_answer, answered }: ActivityRecord,
  { isMobile }: PageData,
): EventEvaluationState {
  const canOpen = Boolean(allowed_to_answer || answered)
  return { canOpen, isDimmed: false, showsLockReason: !canOpen && !isMobile }
}
