import { uid } from 'quasar'
import type { ActivityRecord } from '@/api/activities'
import type { PresentialSessionRecord } from '@/api/event_contents'
import type { PresentialEventRecord } from '@/api/events'
import type { Id } from '@/api/records'

// A face-to-face class has one or more sessions. A session is a meeting (in person or online) and may have tests.

/** The meeting or a test of a session. */
type ClassSessionItem = ActivityRecord & { event_id: Id }

const getCommonFields = ({ event_date_id: event_id, hr_start, hr_end }: PresentialSessionRecord) => ({
  event_id,
  transmission_date: hr_start,
  transmission_date_end: hr_end,
})

/**
 * Returns the tests of a session. Their numbers start at 2, because the meeting has number 1.
 * Keep this even without a meeting, because the number is part of the test's URL.
 */
const getTests = (session: PresentialSessionRecord) =>
  (session.tests ?? []).map((test, index): ClassSessionItem => ({
    ...test,
    ...getCommonFields(session),
    hierarchy_order: index + 2,
  }))

/** Returns the meeting and the tests of a session. */
export function getSessionMeetingAndTests(
  session: PresentialSessionRecord,
  { title, timezone }: Pick<PresentialEventRecord, 'title' | 'timezone'>,
): ClassSessionItem[] {
  const {
    event_date_id,
    hr_start,
    presential_event_date_type_slug: meetingType,
    user_watch,
    live_class,
    webcast,
  } = session
  // `undefined` if the server sends an unknown type of meeting.
  const meeting = { presential_event: { title, user_watch }, live_class, webcast }[meetingType]
  const items = getTests(session)
  if (meeting) {
    items.unshift({
      ...getCommonFields(session),
      type_slug: meetingType,
      type_title: meeting.title,
      user_watch: meeting.user_watch,
      hierarchy_order: 1,
      avaliable_in: hr_start,
      score: 0,
      is_blocked: false,
      has_requirement: false,
    } as ClassSessionItem)
  }
  return items.map((item) => ({
    ...item,
    presential_event_date_type_slug: meetingType,
    timezone: item.timezone || timezone,
    uid: `${event_date_id}/${item.hierarchy_order}`,
  }))
}

/**
 * Returns the online activities of a session: the live class or webinar, and the tests.
 * A meeting in person isn't an activity.
 */
export function getClassSessionActivities(
  session: PresentialSessionRecord,
  onlineMeetingType?: 'live_class' | 'webcast',
): ActivityRecord[] {
  const { live_class, webcast, presential_event_date_type_slug } = session
  const activities: ActivityRecord[] = getTests(session)
  if (onlineMeetingType === 'webcast' && webcast) {
    activities.unshift({
      ...webcast,
      id: webcast.webcast_id,
      type_slug: webcast.webcast_type_slug,
      hierarchy_order: 1,
      type_title: webcast.title,
    } as ActivityRecord)
  }
  if (onlineMeetingType === 'live_class' && live_class) {
    activities.unshift({
      ...live_class,
      id: live_class.live_class_id,
      type_slug: presential_event_date_type_slug,
      hierarchy_order: 1,
      type_title: live_class.title,
    } as ActivityRecord)
  }
  return activities.map((activity) => ({ ...activity, uid: uid() }))
}
