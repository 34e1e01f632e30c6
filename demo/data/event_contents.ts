import type { PresentialSessionRecord } from '@/api/event_contents'
import type { ActivitiesAndMaterials } from '../kinds/content_repository'
import { type NewActivity, createActivities, createEvaluationForm, type DemoActivity } from './activities'
import { createTestOrQuiz } from './assessments'
import type { DemoClassSession, DemoLiveClass, DemoFaceToFaceClass, DemoWebinar } from './events'
import { classSessionStatuses, classStatuses, liveEventStatuses } from './status_codes'
import { createSupportMaterials } from './support_materials'

// The content of events: live sessions, a quiz for each session, and the evaluation and materials.

const createQuiz = () => createTestOrQuiz('unevaluated_quiz', 'What stays with you?', { allowed_to_answer: true })

/** An event's live session, as an activity. The title, date and status are copied from the event for each response. */
const liveSessionDraft: NewActivity = { type_slug: 'webcast', type_title: 'Transmission', type_activity: 'module' }

/** Returns the evaluation and materials of an event. Users can answer the evaluation after the event. */
const createEvaluationAndMaterials = (eventId: number, isOver: boolean): Partial<ActivitiesAndMaterials> => ({
  evaluations: [{ ...createEvaluationForm(eventId, 'How was it for you?'), allowed_to_answer: isOver }],
  materials: createSupportMaterials(eventId).slice(0, 4),
})

export const createWebinarContent = ({ id, status }: DemoWebinar): Partial<ActivitiesAndMaterials> => ({
  activities: createActivities(id, [liveSessionDraft, createQuiz()]),
  ...createEvaluationAndMaterials(id, status === liveEventStatuses.ended),
})

export const createLiveClassContent = ({ id, status }: DemoLiveClass): Partial<ActivitiesAndMaterials> => ({
  activities: createActivities(id, [{ ...liveSessionDraft, type_slug: 'live_class_opened' }, createQuiz()]),
  ...createEvaluationAndMaterials(id, status === liveEventStatuses.ended),
})

/** Response fields that make the client play the demo server's live stream. */
const liveStreamFields = {
  use_chat: true,
  chat_moderated: false,
  webcast_player_hls_playback_url: '/academy/live/',
  embed: '/academy/lesson/',
}
/** Returns the response fields that make the client open an online meeting. */
const createMeetingFields = (id: number) => ({
  platform_type: 1,
  code_room: `academy-${id}`,
  embed: '/academy/lesson/',
})

/** Returns the API response with the activities of a webinar. The first activity is the live broadcast. */
export const toWebinarActivitiesResponse = (
  webinar: DemoWebinar,
  [broadcast, ...tests]: DemoActivity[],
): Partial<DemoActivity>[] => {
  const { id, title, transmission_date, timezone, status, webcast_type, webcast_type_slug, user_watch, transmission } =
    webinar
  return [
    {
      ...broadcast,
      id,
      title,
      transmission_date,
      timezone,
      status,
      webcast_type,
      webcast_type_slug,
      user_watch,
      ...liveStreamFields,
      ...transmission,
    },
    ...tests,
  ]
}

/** Returns the API response with the activities of a live class. The first activity is the online meeting. */
export const toLiveClassActivitiesResponse = (
  liveClass: DemoLiveClass,
  [meeting, ...tests]: DemoActivity[],
): Partial<DemoActivity>[] => {
  const { id, title, transmission_date, timezone, live_class_user_subscribed, status, user_watch, transmission } =
    liveClass
  return [
    {
      ...meeting,
      id,
      title,
      transmission_date,
      timezone,
      live_class_user_subscribed,
      status,
      user_watch,
      ...createMeetingFields(id),
      ...transmission,
    },
    ...tests.map((test) => ({ ...test, allowed_to_test: status === liveEventStatuses.ended })),
  ]
}

/** Returns the content of a face-to-face class, with one quiz for each session. */
export const createFaceToFaceClassContent = ({
  id,
  event_dates,
  status,
}: DemoFaceToFaceClass): Partial<ActivitiesAndMaterials> => ({
  activities: createActivities(id, event_dates.map(createQuiz)),
  ...createEvaluationAndMaterials(id, status === classStatuses.finished),
})

/** The API's status codes for a session of a face-to-face class, by type of session. */
const sessionStatuses = {
  presential_event: { before: 1, live: 1, over: 1 },
  webcast: { before: 1, live: classSessionStatuses.webinarIsLive, over: classSessionStatuses.webinarHasEnded },
  live_class: { before: 1, live: classSessionStatuses.liveClassIsLive, over: liveEventStatuses.ended },
}

/**
 * Returns the API's status code for a session. If the session was started or ended manually, the
 * planned times are ignored.
 */
export function getClassSessionStatus({
  hr_start,
  hr_end,
  presential_event_date_type_slug: type,
  isLive,
}: DemoClassSession) {
  const now = Date.now()
  const hasStarted = Date.parse(hr_start) <= now
  const hasEnded = Date.parse(hr_end) <= now
  const statuses = sessionStatuses[type]
  if (isLive ?? (hasStarted && !hasEnded)) return statuses.live
  return isLive === undefined && !hasStarted ? statuses.before : statuses.over
}

export const getClassSessionId = (classId: number, sessionIndex: number) => classId * 100 + sessionIndex + 1

/** Returns the API response with the sessions of a face-to-face class. Each session has one test. */
export const toClassSessionsResponse = (
  { id, title, event_dates, approved, user_watch = approved }: DemoFaceToFaceClass,
  tests: DemoActivity[],
) =>
  event_dates.map((session, index): PresentialSessionRecord => {
    const { hr_start, hr_end, presential_event_date_type_slug: type, transmission } = session
    const sessionId = getClassSessionId(id, index)
    const commonFields = {
      title: `${title}, part ${index + 1}`,
      user_watch,
      status: getClassSessionStatus(session),
    } satisfies Partial<DemoActivity>
    const test = tests[index]!
    return {
      event_date_id: sessionId,
      hr_start,
      hr_end,
      presential_event_date_type_slug: type,
      user_watch,
      live_class:
        type !== 'live_class'
          ? null
          : {
              ...commonFields,
              ...createMeetingFields(sessionId),
              live_class_id: sessionId,
              date_class: hr_start,
              ...transmission,
            },
      webcast:
        type !== 'webcast'
          ? null
          : {
              ...commonFields,
              ...liveStreamFields,
              ...transmission,
              webcast_id: sessionId,
              webcast_type_slug: transmission?.webcast_type_slug ?? 'wowza',
            },
      tests: [
        {
          ...test,
          // The ids are different, so that browser tests notice if the client sends the wrong id.
          id: sessionId + 5000,
          type_id: sessionId + 6000,
          event_date_test_id: test.type_id,
          allowed_to_test: Date.parse(hr_start) <= Date.now(),
        },
      ] as PresentialSessionRecord['tests'],
    }
  })
