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

// --- Buttons in the banner ---

export function getLiveClassBannerButtons(pageData: EventPageData<'live_classes'>): EventBannerButton[] {
  const { event, registration, liveStatus, isMobile } = pageData
  const { isRegistered, result, minutesToStart, startsToday } = registration
  if (result) return []

  const buttons: EventBannerButton[] = []
  // Phones hide "continue" after the end of the class, desktops hide it before the end.
  const hasContinueButton = event.status !== (isMobile ? liveEventStatuses.ended : liveEventStatuses.live)
  if (isRegistered && hasContinueButton) {
    const isTooEarly = event.status === liveEventStatuses.live && minutesToStart > liveClassEarlyEntryMinutes
    buttons.push({ label: 'continue', color: 'primary', opens: 'broadcast', disabled: isTooEarly })
  }
  const startsTodayOrLater = startsToday || minutesToStart >= 0
  if (startsTodayOrLater && liveStatus === liveEventStatuses.live)
    buttons.push(minutesToStart >= 0 ? getButtonBeforeStart(registration) : getButtonAfterStart(event, registration))
  return buttons
}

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

export function getLiveClassActivityState(
  activity: ActivityRecord,
  pageData: EventPageData<'live_classes'>,
): EventActivityState {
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

const isTestOpen = (test: ActivityRecord, { liveStatus }: EventPageData<'live_classes'>) =>
  liveStatus === liveEventStatuses.ended && Boolean(test.allowed_to_test)

const getBroadcastStatusIcon = (broadcast: ActivityRecord, { liveStatus }: EventPageData<'live_classes'>) =>
  broadcast.user_watch && liveStatus !== liveEventStatuses.live ? doneIcon : undefined

// --- Evaluations ---

export function getLiveClassEvaluationState(
  { allowed_to_answer, answered }: ActivityRecord,
  { isMobile }: EventPageData<'live_classes'>,
): EventEvaluationState {
  const canOpen = Boolean(allowed_to_answer || answered)
  return { canOpen, isDimmed: false, showsLockReason: !canOpen && !isMobile }
}
