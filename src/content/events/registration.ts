import type { EventKind } from '@/api/events'
import { type AnyEvent, eventRow } from './kinds'
import { $dateUtil } from '@/core/helpers/dates'

/** Minutes after the start in which learners may still register. */
export const grace = 15

/** How a learner stands to an event at one moment. */
export interface EventFacts {
  kind: EventKind
  registered: boolean
  full: boolean
  invitedOnly: boolean
  running?: 'in_progress' | 'intermission' | 'live'
  result?: 'approved' | 'reproved'
  /** Nobody has ended it yet: once its hour has come, its host is late. */
  isOpen?: boolean
  /** Negative after the start; not a number where there is no date. */
  minutesToStart: number
  /** It begins, or has begun, today. */
  isToday: boolean
}

export function factsOf(kind: EventKind, event: AnyEvent, now: Date): EventFacts {
  const row = eventRow(kind)
  const start = $dateUtil.fDateTimeTimezone(row.dates(event)[0], event.timezone)
  const end = row.end?.(event)
  /** Nobody has said that it has begun: it goes on for as long as was planned. */
  const isOver = event.status === 2 && end && now > new Date(end)
  const invitedOnly = row.isInvitedOnly?.(event) ?? false
  return {
    kind,
    // Who is invited to a live class has a place in it.
    registered: Boolean(event[row.registered]) || (kind === 'live_classes' && invitedOnly),
    full: row.seats !== undefined && Number(event[row.seats] ?? NaN) <= 0,
    invitedOnly,
    running: isOver ? undefined : row.running[event.status],
    result: ([, 'approved', 'reproved'] as const)[Number(event[row.result])],
    minutesToStart: start.diff(now, 'minute', true),
    isToday: start.isSame(now, 'day'),
    isOpen: kind === 'webinars' && event.status !== 4 && start.isSame(now, 'day'),
  }
}

/** What the button on an event's card says. */
export const registrationStates = {
  subscribe: { icon: 'far fa-calendar-plus', color: 'primary' },
  unsubscribe: { icon: 'far fa-calendar-minus', color: 'secondary' },
  registered: { icon: 'fal fa-calendar-check', color: 'positive' },
  no_vacancy: { icon: 'fal fa-users-slash', color: 'negative' },
  in_progress: { icon: 'fal fa-broadcast-tower', color: 'positive' },
  live: { icon: 'fal fa-broadcast-tower', color: 'positive' },
  intermission: { icon: 'fal fa-pause', color: 'warning' },
  approved: { icon: 'fal fa-badge-check', color: 'positive' },
  reproved: { icon: 'fal fa-ban', color: 'negative' },
  transmission_finished: { icon: 'fal fa-video', color: 'negative' },
  done: { icon: 'fal fa-ban', color: 'secondary' },
} as const

export type RegistrationState = keyof typeof registrationStates

export function registrationState({ kind, registered, full, invitedOnly, running, result, minutesToStart, isOpen }: EventFacts): RegistrationState {
  if (!registered && full) return 'no_vacancy'
  if (minutesToStart < 0 && (registered || kind !== 'live_classes')) {
    const awaited = registered ? 'registered' : 'subscribe'
    return running ?? result ?? (isOpen ? awaited : 'transmission_finished')
  }
  if (invitedOnly) return 'registered'
  if (registered) return 'unsubscribe'
  return kind !== 'live_classes' || minutesToStart >= -grace ? 'subscribe' : 'done'
}

/** Whether the card has the button at all. */
export const showsRegistration = ({ kind, result, minutesToStart, isToday }: EventFacts) =>
  kind === 'webinars' || isToday || minutesToStart >= 0 || (kind === 'live_classes' && result !== undefined)

/** Whether a press on it asks the learner to register or to withdraw. */
export function canToggleRegistration(event: EventFacts) {
  const { kind, registered, full, invitedOnly, minutesToStart } = event
  if (kind === 'presentials') return !invitedOnly && (registered || !full) && minutesToStart >= -grace
  if (kind === 'webinars') return !registered || minutesToStart > 0
  return ['subscribe', 'unsubscribe'].includes(registrationState(event))
}
