import type { PresentialSessionRecord } from '@/api/event_contents'
import type { Content } from '../kinds/kind'
import { type AcademyActivity, type Draft, placeActivities, reaction } from './activities'
import { test } from './assessments'
import type { AcademyLiveClass, AcademyPresential, AcademyWebinar } from './events'
import { makeMaterials } from './lessons'

// What events hold: the transmission or the meetings, with a quiz each, and for afterwards an evaluation and files.

const quiz = () => test('unevaluated_quiz', 'What stays with you?', { allowed_to_answer: true })

/** Its own fields follow the record when it is sent. */
const transmission: Draft = { type_slug: 'webcast', type_title: 'Transmission', type_activity: 'module' }

const after = (id: number, isOver: boolean): Partial<Content> => ({
  evaluations: [{ ...reaction(id, 'How was it for you?'), allowed_to_answer: isOver }],
  materials: makeMaterials(id).slice(0, 4),
})

export const webinarContent = ({ id, status }: AcademyWebinar): Partial<Content> =>
  ({ activities: placeActivities(id, [transmission, quiz()]), ...after(id, status === 4) })
export const liveClassContent = ({ id, status }: AcademyLiveClass): Partial<Content> =>
  ({ activities: placeActivities(id, [{ ...transmission, type_slug: 'live_class_opened' }, quiz()]), ...after(id, status === 4) })

/** What the stand-in of the platform's transmissions needs to be followed. */
const stream = { use_chat: true, chat_moderated: false, webcast_player_hls_playback_url: '/academy/live/', embed: '/academy/lesson/' }
const room = (id: number) => ({ platform_type: 1, code_room: `academy-${id}`, embed: '/academy/lesson/' })

/** The transmission goes by the event's own id, and by all that the event's record says of it. */
export const transmittedWebinar = (record: AcademyWebinar, [first, ...tests]: AcademyActivity[]) => {
  const { id, title, transmission_date, timezone, status, webcast_type, webcast_type_slug, user_watch, transmission } = record
  return [{ ...first, id, title, transmission_date, timezone, status, webcast_type, webcast_type_slug, user_watch, ...stream, ...transmission }, ...tests]
}

export const transmittedLiveClass = (record: AcademyLiveClass, [first, ...tests]: AcademyActivity[]) => {
  const { id, title, transmission_date, timezone, live_class_user_subscribed, status, user_watch, transmission } = record
  return [
    { ...first, id, title, transmission_date, timezone, live_class_user_subscribed, status, user_watch, ...room(id), ...transmission },
    ...tests.map((entry) => ({ ...entry, allowed_to_test: status === 4 })),
  ]
}

/** A quiz for each date. */
export const classContent = ({ id, event_dates, status }: AcademyPresential): Partial<Content> =>
  ({ activities: placeActivities(id, event_dates.map(quiz)), ...after(id, status === 8) })

/** What the platform calls a date that is still to come, that goes on, and that is over. */
const sessionStatuses = { presential_event: [1, 1, 1], webcast: [1, 6, 8], live_class: [1, 5, 4] } as const

export function sessionStatus({ hr_start, hr_end, presential_event_date_type_slug: slug, isOn }: AcademyPresential['event_dates'][number]) {
  const now = Date.now()
  const [before, during, over] = sessionStatuses[slug]
  if (isOn ?? (Date.parse(hr_start) <= now && now < Date.parse(hr_end))) return during
  return isOn === undefined && now < Date.parse(hr_start) ? before : over
}

export const sessionId = (id: number, index: number) => id * 100 + index + 1

export const sessionsOf = ({ id, title, event_dates, approved, user_watch = approved }: AcademyPresential, tests: AcademyActivity[]) =>
  event_dates.map((date, index): PresentialSessionRecord => {
    const { hr_start, hr_end, presential_event_date_type_slug: slug, transmission } = date
    const event_date_id = sessionId(id, index)
    const held = { title: `${title}, part ${index + 1}`, user_watch, status: sessionStatus(date) }
    return {
      event_date_id, hr_start, hr_end, presential_event_date_type_slug: slug, user_watch,
      live_class: slug === 'live_class' ? { ...held, ...room(event_date_id), live_class_id: event_date_id, date_class: hr_start, ...transmission } : null,
      webcast: slug === 'webcast' ? { ...held, ...stream, ...transmission, webcast_id: event_date_id, webcast_type_slug: transmission?.webcast_type_slug ?? 'wowza' } : null,
      tests: [{ ...tests[index]!, event_date_test_id: tests[index]!.type_id, allowed_to_test: Date.parse(hr_start) <= Date.now() }] as PresentialSessionRecord['tests'],
    }
  })
