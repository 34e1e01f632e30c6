import { uid } from 'quasar'
import type { ActivityRecord } from '@/api/activities'
import type { PresentialSessionRecord } from '@/api/event_contents'
import type { PresentialEventRecord } from '@/api/events'

// A face-to-face class has one or more sessions. Each session is held in person, as a live class or as a webinar, and may
// have tests. The app treats the session itself as the first activity, and its tests as the others.

// --- For the cards on the page of the class ---

export function getSessionActivities(
  session: PresentialSessionRecord,
  { title, timezone }: Pick<PresentialEventRecord, 'title' | 'timezone'>,
): ActivityRecord[] {
  const sessionItself = getSessionAsActivity(session, title)
  const activities = sessionItself ? [sessionItself, ...getTests(session)] : getTests(session)
  return activities.map((activity) => ({
    ...activity,
    presential_event_date_type_slug: session.presential_event_date_type_slug,
    timezone: activity.timezone || timezone,
    uid: `${session.event_date_id}/${activity.hierarchy_order}`,
  }))
}

/** Returns only the fields that the card of the session needs. */
function getSessionAsActivity(session: PresentialSessionRecord, classTitle: string) {
  const titleAndProgress = getTitleAndProgress(session, classTitle)
  if (!titleAndProgress) return undefined
  return {
    ...getSessionFields(session),
    type_slug: session.presential_event_date_type_slug,
    type_title: titleAndProgress.title,
    user_watch: titleAndProgress.user_watch,
    hierarchy_order: 1,
    avaliable_in: session.hr_start,
    score: 0,
    is_blocked: false,
    has_requirement: false,
  } as ActivityRecord
}

function getTitleAndProgress(session: PresentialSessionRecord, classTitle: string) {
  switch (session.presential_event_date_type_slug) {
    case 'presential_event':
      return { title: classTitle, user_watch: session.user_watch }
    case 'live_class':
      return session.live_class
    case 'webcast':
      return session.webcast
    default:
      // The server may add types of sessions that this version of the app doesn't know.
      return undefined
  }
}

// --- For the activity pages ---

/**
 * Returns the activities of a session that users can open in the app: the tests and, for an online session, its
 * broadcast. Each activity gets a new `uid`, so that it starts again.
 */
export function getOnlineSessionActivities(session: PresentialSessionRecord): ActivityRecord[] {
  const broadcast = getBroadcast(session)
  const activities = broadcast ? [broadcast, ...getTests(session)] : getTests(session)
  return activities.map((activity) => ({ ...activity, uid: uid() }))
}

function getBroadcast({ presential_event_date_type_slug: type, live_class, webcast }: PresentialSessionRecord) {
  if (type === 'live_class' && live_class) {
    return {
      ...live_class,
      id: live_class.live_class_id,
      type_slug: type,
      type_title: live_class.title,
      hierarchy_order: 1,
    } as ActivityRecord
  }
  if (type === 'webcast' && webcast) {
    return {
      ...webcast,
      id: webcast.webcast_id,
      type_slug: webcast.webcast_type_slug,
      type_title: webcast.title,
      hierarchy_order: 1,
    } as ActivityRecord
  }
  return undefined
}

// --- For both ---

/**
 * Returns the tests of a session. Their numbers start at 2, because the session itself has number 1.
 * Keep this even if the list doesn't contain the session, because the number is part of the test's URL.
 */
const getTests = (session: PresentialSessionRecord) =>
  (session.tests ?? []).map((test, index): ActivityRecord => ({
    ...test,
    ...getSessionFields(session),
    hierarchy_order: index + 2,
  }))

const getSessionFields = ({ event_date_id, hr_start, hr_end }: PresentialSessionRecord) => ({
  event_id: event_date_id,
  transmission_date: hr_start,
  transmission_date_end: hr_end,
})
