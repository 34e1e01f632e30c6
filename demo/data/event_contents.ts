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
  ({ activities: placeActivities(id, [{ ...transmission, type_slug: 'live_class' }, quiz()]), ...after(id, status === 4) })

export const transmittedWebinar = ({ title, transmission_date, timezone, webcast_type, webcast_type_slug, user_watch }: AcademyWebinar, [first, ...tests]: AcademyActivity[]) => [
  { ...first, title, transmission_date, timezone, webcast_type, webcast_type_slug, user_watch, embed: '/academy/lesson/' },
  ...tests,
]

export const transmittedLiveClass = (record: AcademyLiveClass, [first, ...tests]: AcademyActivity[]) => {
  const { title, transmission_date, timezone, live_class_user_subscribed, status } = record
  return [{ ...first, title, transmission_date, timezone, live_class_user_subscribed }, ...tests.map((entry) => ({ ...entry, allowed_to_test: status === 4 }))]
}

/** A quiz for each date. */
export const classContent = ({ id, event_dates, status }: AcademyPresential): Partial<Content> =>
  ({ activities: placeActivities(id, event_dates.map(quiz)), ...after(id, status === 8) })

export const sessionsOf = ({ id, title, event_dates, approved }: AcademyPresential, tests: AcademyActivity[]) =>
  event_dates.map(({ hr_start, hr_end, presential_event_date_type_slug: slug }, index): PresentialSessionRecord => {
    const held = { title: `${title}, part ${index + 1}`, user_watch: approved }
    return {
      event_date_id: id * 100 + index + 1, hr_start, hr_end, presential_event_date_type_slug: slug, user_watch: approved,
      live_class: slug === 'live_class' ? held : null, webcast: slug === 'webcast' ? held : null,
      tests: [{ ...tests[index]!, allowed_to_test: Date.parse(hr_start) <= Date.now() }] as PresentialSessionRecord['tests'],
    }
  })
