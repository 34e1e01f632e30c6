import type { PresentialSessionRecord } from '@/api/event_contents'
import { fields, refuse } from '../http'
import { operations, type Request } from '../kinds/operations'
import type { Academy } from '../state'

// What is needed to follow a transmission or to meet.

function sessionOf({ context, kind, record }: Request) {
  const sessions = (kind.listed?.(record, kind.contentOf(record).activities) ?? []) as PresentialSessionRecord[]
  const session = sessions.find(({ event_date_id }) => String(event_date_id) === context.req.param('event_id'))
  if (!session) throw refuse(404, { detail: 'No such date.' })
  return session
}

/** Somebody reads what is written to a moderated webinar before the others do. */
const moderation = 10_000

export const liveSessions = (academy: Academy) => operations(academy, {
  'GET session': sessionOf,
  /** There is no address before the meeting has begun. */
  'GET joining'(request) {
    const begins = request.context.req.param('event_id') ? sessionOf(request).hr_start : (request.record as { transmission_date?: string }).transmission_date
    return { attendee_url: Date.parse(begins ?? '') <= Date.now() ? `/academy/attendee/?name=${encodeURIComponent(request.learner.record.full_name)}` : '' }
  },
  'POST chat'({ context, learner }) {
    const id = context.req.param('id')!
    const { message = '' } = fields(context)
    const status = academy.realtime.get(`webcast/${id}`)?.s
    if ((status !== 1 && status !== 6) || !message || message.length > 200) throw refuse(400, { detail: 'Not a message that can be taken now.' })
    const publish = () => academy.realtime.push(`webcast_chat/${id}/public`, { n: learner.record.full_name, m: message, t: new Date().toISOString() })
    // A date of a class has a webinar that stands in no list.
    const webinar = academy.webinars.of(learner.record.id).find((record) => String(record.id) === id)
    if (webinar?.transmission?.chat_moderated) setTimeout(publish, moderation).unref()
    else publish()
  },
})
