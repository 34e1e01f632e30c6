import type { EventKind } from '@/api/events'
import { liveEventStatuses, resultStatuses } from '@/api/status_codes'
import { $dateUtil } from '@/core/helpers/dates'
import { type AnyEventRecord, getEventKindConfig, isRegisteredForEvent } from './event_kinds'

/** In minutes. Users can still register for a face-to-face class or a live class this long after its start. */
export const lateRegistrationMinutes = 15

/** What decides whether the user can register for an event or withdraw. */
export interface EventRegistrationState {
  isRegistered: boolean
  /** Whether the event has no free seats. */
  isFull: boolean
  /** Whether only invited users can take part. */
  isInvitedOnly: boolean
  /** The user's result, if there is one yet. */
  result?: 'approved' | 'reproved'
  /** Negative after the start. `NaN` for a face-to-face class without dates. */
  minutesToStart: number
  /** Whether the event starts today, or has started today. The day is the one in the event's time zone. */
  startsToday: boolean
}

export function getEventRegistrationState(kind: EventKind, event: AnyEventRecord, now: Date): EventRegistrationState {
  const { getStartTimes, isInvitedOnly, freeSeatsField, resultField } = getEventKindConfig(kind)
  // Only the first session of a face-to-face class counts.
  const start = $dateUtil.fDateTimeTimezone(getStartTimes(event)[0], event.timezone)
  const freeSeats = freeSeatsField ? event[freeSeatsField] : undefined
  return {
    isRegistered: isRegisteredForEvent(kind, event),
    // Without this number, the event has no limit.
    isFull: Number(freeSeats ?? Infinity) <= 0,
    isInvitedOnly: isInvitedOnly(event),
    result: getResult(Number(event[resultField])),
    minutesToStart: start.isValid() ? start.diff(now, 'minute', true) : estimateMinutesToStart(kind, event.status),
    startsToday: start.isSame(now, 'day'),
  }
}

function getResult(resultStatus: number) {
  if (resultStatus === resultStatuses.passed) return 'approved'
  return resultStatus === resultStatuses.failed ? 'reproved' : undefined
}

/** For an event without a date: estimates the minutes until its start from its status. */
function estimateMinutesToStart(kind: EventKind, status: number) {
  if (kind === 'presentials') return NaN
  if (status === liveEventStatuses.ended) return -Infinity
  // A live class has the status "live" long before it begins. Its start is unknown, so let users join at any time.
  if (kind === 'live_classes') return 0
  return status === liveEventStatuses.live ? -1 : Infinity
}
