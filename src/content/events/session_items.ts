import type { ActivityRecord } from '@/api/activities'
import type { PresentialSessionRecord } from '@/api/event_contents'
import type { PresentialEventRecord } from '@/api/events'
import type { Id } from '@/api/records'

/** What there is to do on one date of a class: to be there, and the tests. */
export type SessionItem = ActivityRecord & { event_id: Id }

/**
 * The date itself is the first item, and its tests have the numbers from 2 on, also where the date is of an unknown
 * kind and has no item: by these numbers they have their addresses.
 */
export function sessionItems(session: PresentialSessionRecord, { title, timezone }: Pick<PresentialEventRecord, 'title' | 'timezone'>): SessionItem[] {
  const { event_date_id: event_id, hr_start, hr_end, presential_event_date_type_slug, user_watch, live_class, webcast, tests } = session
  const held = { presential_event: { title, user_watch }, live_class, webcast }[presential_event_date_type_slug]
  const common = { event_id, presential_event_date_type_slug, transmission_date: hr_start, transmission_date_end: hr_end }
  const meeting = held && {
    ...common, type_slug: presential_event_date_type_slug, type_title: held.title, user_watch: held.user_watch, hierarchy_order: 1,
    avaliable_in: hr_start, timezone, score: 0, is_blocked: false, has_requirement: false, uid: `${event_id}/1`,
  }
  return [
    ...(meeting ? [meeting as SessionItem] : []),
    ...tests.map((test, index) => ({ ...test, ...common, timezone: test.timezone || timezone, hierarchy_order: index + 2, uid: `${event_id}/${index + 2}` })),
  ]
}
