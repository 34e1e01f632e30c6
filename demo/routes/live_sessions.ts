import type { PresentialSessionRecord } from '@/api/event_contents'
import { classSessionStatuses, liveEventStatuses } from '../data/status_codes'
import { createHttpError, getRequestBody } from '../http'
import { createContentOperationRoutes, type ContentOperationRequest } from '../kinds/operation_routes'
import type { DemoState } from '../state'

/** Returns the session of a face-to-face class whose id is in the URL. */
function findRequestedSession({ context, repository, record }: ContentOperationRequest) {
  const sessions = (repository.options.toActivitiesResponse?.(record, repository.getContent(record).activities) ??
    []) as PresentialSessionRecord[]
  const session = sessions.find(({ event_date_id }) => String(event_date_id) === context.req.param('event_id'))
  if (!session) throw createHttpError(404, { detail: 'The class has no such date.' })
  return session
}

/** Milliseconds until a message appears in a moderated chat. Simulates a moderator who approves the message. */
const moderationDelay = 10_000

/** Routes for live broadcasts with a chat, and for online meetings. */
export const createLiveSessionRoutes = (state: DemoState) =>
  createContentOperationRoutes(state, {
    'GET session': findRequestedSession,
    /** Returns the URL of the meeting, or an empty string if the meeting hasn't started yet. */
    'GET join'(request) {
      const isClassSession = request.context.req.param('event_id')
      const start = isClassSession
        ? findRequestedSession(request).hr_start
        : (request.record as { transmission_date?: string }).transmission_date
      const hasStarted = Date.parse(start ?? '') <= Date.now()
      return {
        attendee_url: hasStarted ? `/academy/attendee/?name=${encodeURIComponent(request.user.record.full_name)}` : '',
      }
    },
    'POST chat'({ context, user }) {
      const id = context.req.param('id')!
      const { message = '' } = getRequestBody(context)
      const status = state.realtime.get(`webcast/${id}`)?.s
      const isLive = status === liveEventStatuses.live || status === classSessionStatuses.webinarIsLive
      if (!isLive || !message || message.length > 200)
        throw createHttpError(400, { detail: 'The session isn’t live, or the message is empty or too long.' })
      const publish = () =>
        state.realtime.push(`webcast_chat/${id}/public`, {
          n: user.record.full_name,
          m: message,
          t: new Date().toISOString(),
        })
      // `webinar` is undefined if the broadcast belongs to a face-to-face class.
      const webinar = state.webinars.getRecords(user.record.id).find((record) => String(record.id) === id)
      if (webinar?.transmission?.chat_moderated) setTimeout(publish, moderationDelay).unref()
      else publish()
    },
  })
