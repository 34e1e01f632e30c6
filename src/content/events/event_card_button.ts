import type { EventKind, PresentialEventRecord } from '@/api/events'
import { classStatuses, liveEventStatuses } from '@/api/status_codes'
import type { AnyEventRecord } from './event_kinds'
import { type EventRegistrationState, getEventRegistrationState, lateRegistrationMinutes } from './event_registration'

// Decides which button the card of an event has, to register for the event or withdraw. If the user can do neither, the
// card only shows an icon with the state of the event, such as "no vacancy". The rules depend on the kind of event.

/** Icon and colour of the button. The keys are also the text keys of its labels. */
const buttonStyles = {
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
  canceled: { icon: 'fal fa-ban', color: 'negative' },
} as const

interface ButtonState {
  label: keyof typeof buttonStyles
  /** If false, the card shows only the icon. */
  isClickable: boolean
}

export type EventCardButton = ButtonState & (typeof buttonStyles)[ButtonState['label']]

/** Returns the button for the card of an event. Returns `undefined` if the card has no button. */
export function getEventCardButton(kind: EventKind, event: AnyEventRecord, now: Date): EventCardButton | undefined {
  const state = getButtonState(kind, event, now)
  return state && { ...state, ...buttonStyles[state.label] }
}

function getButtonState(kind: EventKind, event: AnyEventRecord, now: Date) {
  const registration = getEventRegistrationState(kind, event, now)
  switch (kind) {
    case 'presentials':
      return getClassButton(event as PresentialEventRecord, registration, now)
    case 'webinars':
      return getWebinarButton(event.status, registration)
    case 'live_classes':
      return getLiveClassButton(event.status, registration)
  }
}

/** For face-to-face classes and live classes. */
function getButtonBeforeStart(isRegistered: boolean, isInvitedOnly: boolean): ButtonState {
  if (isInvitedOnly) return { label: 'registered', isClickable: false }
  return { label: isRegistered ? 'unsubscribe' : 'subscribe', isClickable: true }
}

// --- Face-to-face classes ---

function getClassButton(
  event: PresentialEventRecord,
  registration: EventRegistrationState,
  now: Date,
): ButtonState | undefined {
  const { isRegistered, isFull, isInvitedOnly, result, minutesToStart, startsToday } = registration
  const hasDates = !Number.isNaN(minutesToStart)
  const hasStarted = minutesToStart < 0
  if (!hasDates || (hasStarted && !startsToday)) return undefined

  const isCancelled = Number(event.status) === classStatuses.cancelled
  if (isCancelled && !hasStarted) return { label: 'canceled', isClickable: false }
  if (isFull && !isRegistered) return { label: 'no_vacancy', isClickable: false }
  if (!hasStarted) return getButtonBeforeStart(isRegistered, isInvitedOnly)

  const isRegistrationOpen = minutesToStart >= -lateRegistrationMinutes
  return {
    label: getStateOfStartedClass(event, now) ?? result ?? 'transmission_finished',
    isClickable: isRegistrationOpen && !isInvitedOnly,
  }
}

/** Returns `undefined` if the class is over. */
function getStateOfStartedClass({ event_dates, ...event }: PresentialEventRecord, now: Date) {
  const status = Number(event.status)
  if (status === classStatuses.inProgress) return 'in_progress'
  if (status === classStatuses.intermission) return 'intermission'
  if (status !== classStatuses.scheduled) return undefined
  // The host may have forgotten to start the class. So it counts as running until the planned end of its last session.
  const plannedEnd = event_dates?.at(-1)?.hr_end
  return plannedEnd && now > new Date(plannedEnd) ? undefined : 'in_progress'
}

// --- Webinars ---

function getWebinarButton(status: number, registration: EventRegistrationState): ButtonState {
  const { isRegistered, result, minutesToStart, startsToday } = registration
  const hasStarted = minutesToStart < 0
  // Users can still watch a webinar after its end. So they can register at any time, but only withdraw before the start.
  const isClickable = !isRegistered || minutesToStart > 0
  if (!hasStarted) return { label: isRegistered ? 'unsubscribe' : 'subscribe', isClickable }

  if (status === liveEventStatuses.live) return { label: 'live', isClickable }
  if (result) return { label: result, isClickable }
  const mayStartLate = startsToday && status !== liveEventStatuses.ended
  if (!mayStartLate) return { label: 'transmission_finished', isClickable }
  return { label: isRegistered ? 'registered' : 'subscribe', isClickable }
}

// --- Live classes ---

function getLiveClassButton(status: number, registration: EventRegistrationState): ButtonState | undefined {
  const { isFull, isInvitedOnly, result, minutesToStart, startsToday } = registration
  const hasStarted = minutesToStart < 0
  if (hasStarted && !startsToday && !result) return undefined
  // Users who are invited are registered automatically.
  const isRegistered = registration.isRegistered || isInvitedOnly

  if (isFull && !isRegistered) return { label: 'no_vacancy', isClickable: false }
  if (!hasStarted) return getButtonBeforeStart(isRegistered, isInvitedOnly)

  if (isRegistered) {
    const isLive = status === liveEventStatuses.live
    return { label: isLive ? 'live' : (result ?? 'transmission_finished'), isClickable: false }
  }
  const isRegistrationOpen = minutesToStart >= -lateRegistrationMinutes
  return { label: isRegistrationOpen ? 'subscribe' : 'done', isClickable: isRegistrationOpen }
}
