import type { ActivityRecord } from '@/api/activities'
import { liveEventStatuses } from '@/api/status_codes'
import { lateRegistrationMinutes } from '@/content/events/event_registration'
import { $dateUtil } from '@/core/helpers/dates'
import type { LiveClassPageData } from '../event_page_data'
import { doneIcon, getLockReason, getMinutesUntil, getTestStatusIcon, isBroadcast } from './activity_rules'
import type { EventActivityState, EventBannerButton, EventEvaluationState } from './event_rules'

// The rules for the page of a live class. A live class has a broadcast, which users can only watch live, and tests.

/** In minutes. Users can open the broadcast this long before its start. */
const earlyEntryMinutes = 15

// --- Buttons in the banner ---

export function getLiveClassBannerButtons(pageData: LiveClassPageData): EventBannerButton[] {
  const { event, registration, liveStatus, isMobile } = pageData
  const { isRegistered, result, minutesToStart, startsToday } = registration
  if (result) return []

  const buttons: EventBannerButton[] = []
  const statusWithoutContinue = isMobile ? liveEventStatuses.ended : liveEventStatuses.live
  if (isRegistered && event.status !== statusWithoutContinue) {
    const isTooEarly = event.status === liveEventStatuses.live && minutesToStart > earlyEntryMinutes
    buttons.push({ label: 'continue', color: 'primary', opens: 'broadcast', disabled: isTooEarly })
  }
  const startsTodayOrLater = startsToday || minutesToStart >= 0
  if (startsTodayOrLater && liveStatus === liveEventStatuses.live) buttons.push(getRegistrationButton(pageData))
  return buttons
}

/** Returns the button to register or withdraw. After the start, it opens the broadcast. */
function getRegistrationButton({ event, registration }: LiveClassPageData): EventBannerButton {
  const { isRegistered, isFull, isInvitedOnly, minutesToStart } = registration
  const isLive = event.status === liveEventStatuses.live
  const hasStarted = minutesToStart < 0
  const colorAfterStart = isLive ? 'positive' : 'negative'

  if (isFull && !isRegistered) return { label: 'no_vacancy', color: 'negative' }
  if (hasStarted && isRegistered)
    return { label: isLive ? 'live' : 'transmission_finished', color: colorAfterStart, opens: 'broadcast' }
  if (isInvitedOnly) return { label: 'registered', color: hasStarted ? colorAfterStart : 'positive' }
  if (isRegistered) return { label: 'unsubscribe', color: 'secondary', opens: 'registration' }
  if (!hasStarted) return { label: 'subscribe', color: 'primary', opens: 'registration' }
  if (minutesToStart >= -lateRegistrationMinutes)
    return { label: 'subscribe', color: colorAfterStart, opens: 'registration' }
  return { label: 'done', color: colorAfterStart }
}

// --- Activities: the broadcast and the tests ---

export function getLiveClassActivityState(activity: ActivityRecord, pageData: LiveClassPageData): EventActivityState {
  const { event, now } = pageData
  const isOpen = isBroadcast(activity) ? isBroadcastOpen(activity, pageData) : isTestOpen(activity, pageData)
  return {
    clickAction: isOpen ? 'open' : undefined,
    statusIcon: isBroadcast(activity) ? getBroadcastStatusIcon(activity, pageData) : getTestStatusIcon(activity, now),
    lockReason: getLockReason(activity, now, (date) =>
      $dateUtil.fDateTimezoneFormated(date, activity.timezone || event.timezone),
    ),
  }
}

function isBroadcastOpen(broadcast: ActivityRecord, { now, liveStatus }: LiveClassPageData) {
  const isRegistered = broadcast.live_class_user_subscribed !== false
  const isTooEarly = getMinutesUntil(broadcast.transmission_date, now) > earlyEntryMinutes
  return isRegistered && !isTooEarly && liveStatus !== liveEventStatuses.ended
}

const isTestOpen = (test: ActivityRecord, { liveStatus }: LiveClassPageData) =>
  liveStatus === liveEventStatuses.ended && Boolean(test.allowed_to_test)

const getBroadcastStatusIcon = (broadcast: ActivityRecord, { liveStatus }: LiveClassPageData) =>
  broadcast.user_watch && liveStatus !== liveEventStatuses.live ? doneIcon : undefined

// --- Evaluations ---

export function getLiveClassEvaluationState(
  { allowed_to_answer, answered }: ActivityRecord,
  { isMobile }: LiveClassPageData,
): EventEvaluationState {
  const canOpen = Boolean(allowed_to_answer || answered)
  return { canOpen, isDimmed: false, showsLockReason: !canOpen && !isMobile }
}
