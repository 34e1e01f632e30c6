import { expect, it } from 'vitest'
import type { EventKind } from '@/api/events'
import type { AnyEventRecord } from './event_kinds'
import { getEventCardButton } from './event_card_button'

const hour = 60
const day = 24 * hour
const now = new Date('2026-03-10T12:00:00-03:00')
const inMinutes = (minutes: number) => new Date(now.getTime() + minutes * 60_000).toISOString()

type EventFields = Record<string, unknown>
type Event = [EventKind, AnyEventRecord]

const createEvent = (kind: EventKind, fields: EventFields): Event => [
  kind,
  { timezone: 'America/Sao_Paulo', ...fields } as unknown as AnyEventRecord,
]

// One function for each kind of event. `startsIn` is the number of minutes from now to the start.
const faceToFaceClass = (startsIn: number, fields: EventFields = {}) =>
  createEvent('presentials', {
    event_dates: [{ hr_start: inMinutes(startsIn), hr_end: inMinutes(startsIn + 2 * hour) }],
    status: 2,
    ...fields,
  })
const webinar = (startsIn: number, fields: EventFields = {}) =>
  createEvent('webinars', { transmission_date: inMinutes(startsIn), status: 2, ...fields })
const liveClass = (startsIn: number, fields: EventFields = {}) =>
  createEvent('live_classes', { transmission_date: inMinutes(startsIn), status: 1, type: 1, ...fields })

const registeredForClass = { user_subscribed: true }
const registeredForWebinar = { webcast_user_subscribed: true }
const registeredForLiveClass = { live_class_user_subscribed: true }

// If the user can't click the button, only its icon is shown.
it.each<[Event, string]>([
  [faceToFaceClass(day), 'subscribe button'],
  [faceToFaceClass(day, { ...registeredForClass, qty_vacancies: 0 }), 'unsubscribe button'],
  [faceToFaceClass(day, { qty_vacancies: 0 }), 'no_vacancy icon'],
  [faceToFaceClass(day, { ...registeredForClass, status: 7 }), 'canceled icon'],
  [faceToFaceClass(day, { presential_event_type_slug: 'closed' }), 'registered icon'],
  [faceToFaceClass(-10, { status: 3 }), 'in_progress button'],
  [faceToFaceClass(-10, { status: 3, presential_event_type_slug: 'closed' }), 'in_progress icon'],
  [faceToFaceClass(-20, { status: 4 }), 'intermission icon'],
  [faceToFaceClass(-20), 'in_progress icon'],
  [faceToFaceClass(-3 * hour), 'transmission_finished icon'],
  [faceToFaceClass(-3 * hour, { presential_event_user_result_status: 2 }), 'reproved icon'],
  [faceToFaceClass(-day, { ...registeredForClass, presential_event_user_result_status: 1 }), 'nothing'],
  [faceToFaceClass(0, { event_dates: null }), 'nothing'],

  [webinar(1, registeredForWebinar), 'unsubscribe button'],
  [webinar(0), 'subscribe button'],
  [webinar(0, registeredForWebinar), 'unsubscribe icon'],
  [webinar(-1, { ...registeredForWebinar, status: 1, webcast_user_result_status: 1 }), 'live icon'],
  [webinar(-9 * day), 'transmission_finished button'],
  [webinar(-5, registeredForWebinar), 'registered icon'],
  [webinar(-5), 'subscribe button'],
  [webinar(-5, { ...registeredForWebinar, status: 4 }), 'transmission_finished icon'],
  [webinar(-9 * day, { ...registeredForWebinar, webcast_user_result_status: 2 }), 'reproved icon'],

  [liveClass(-10), 'subscribe button'],
  [liveClass(-16), 'done icon'],
  [liveClass(-16, { vacancies: 0 }), 'no_vacancy icon'],
  [liveClass(hour, { ...registeredForLiveClass, vacancies: 0 }), 'unsubscribe button'],
  [liveClass(-5, registeredForLiveClass), 'live icon'],
  [liveClass(hour, { type: 2 }), 'registered icon'],
  [liveClass(-hour, { type: 2, status: 4 }), 'transmission_finished icon'],
  [liveClass(-90 * day, { ...registeredForLiveClass, status: 4, live_class_user_result_status: 1 }), 'approved icon'],
  [liveClass(-day, registeredForLiveClass), 'nothing'],
])('the event %j has this on its card: %s', ([kind, event], expected) => {
  const button = getEventCardButton(kind, event, now)
  expect(button ? `${button.label} ${button.isClickable ? 'button' : 'icon'}` : 'nothing').toBe(expected)
})
