import { Hono } from 'hono'
import type { Id } from '@/api/records'
import { createRewardsProgrammeEvents } from '../data/rewards_programme_events'
import type { DemoUser } from '../data/users'
import { createHttpError, findRequestedRecord, getSignedInUser } from '../http'
import type { DemoState } from '../state'

/** Converts an ISO date to the format of calendar files, such as "20260131T120000Z". */
const toCalendarDate = (date: string) => date.replace(/[-:]|\.\d+/g, '')

/** Events of the rewards programme: registration, and check-in at the entrance. */
export function createRewardsProgrammeEventRoutes({ users }: DemoState): Hono {
  const events = createRewardsProgrammeEvents()
  const hasStarted = ({ start_date }: { start_date: string }) => new Date(start_date) < new Date()
  /** The registered users of each event, with the date of their check-in. Before the check-in, the date is `null`. */
  const checkInDatesByEvent = new Map<Id, Map<DemoUser, string | null>>()
  for (const event of events) {
    // All users are registered for events that have already started. Otherwise nobody could check in.
    const registeredUsers = hasStarted(event) ? Object.values(users) : []
    checkInDatesByEvent.set(event.id, new Map(registeredUsers.map((user) => [user, null])))
  }

  return (
    new Hono()
      .get('/zandrel_events_qrcode/events/', (context) => {
        const user = getSignedInUser(context)
        return context.json(
          events.map(({ code: _, ...event }) => {
            const checkInDates = checkInDatesByEvent.get(event.id)!
            return {
              ...event,
              is_subscribed: checkInDates.has(user),
              checkin_date: checkInDates.get(user) ?? null,
              ics_file_url: new URL(`/zandrel_events_qrcode/events/${event.id}/calendar.ics`, context.req.url).href,
            }
          }),
        )
      })
      .get('/zandrel_events_qrcode/events/:id/subscribe/', (context) => {
        const user = getSignedInUser(context)
        const event = findRequestedRecord(context, events)
        const checkInDates = checkInDatesByEvent.get(event.id)!
        if (hasStarted(event) || checkInDates.get(user))
          throw createHttpError(400, { detail: 'The event has already started.' })
        const is_subscribed = !checkInDates.delete(user)
        if (is_subscribed) checkInDates.set(user, null)
        return context.json({ id: event.id, is_subscribed })
      })
      .post('/zandrel_events_qrcode/event_qrcode_checkin/:id/:code/', (context) => {
        const user = getSignedInUser(context)
        const event = findRequestedRecord(context, events)
        const isRunning = hasStarted(event) && new Date(event.end_date) >= new Date()
        if (context.req.param('code') !== event.code || !isRunning)
          throw createHttpError(400, { detail: 'The code is wrong, or the event isn’t running.' })
        const checkin_date = new Date().toISOString()
        checkInDatesByEvent.get(event.id)!.set(user, checkin_date)
        return context.json({ checkin_date })
      })
      // Doesn't require a sign-in, because calendar apps don't send an access token.
      .get('/zandrel_events_qrcode/events/:id/calendar.ics', (context) => {
        const { id, title, start_date, end_date } = findRequestedRecord(context, events)
        const lines = [
          'BEGIN:VCALENDAR',
          'VERSION:2.0',
          'PRODID:-//Academy//Calendar//EN',
          'BEGIN:VEVENT',
          `UID:programme-event-${id}`,
          `DTSTAMP:${toCalendarDate(new Date().toISOString())}`,
          `DTSTART:${toCalendarDate(start_date)}`,
          `DTEND:${toCalendarDate(end_date)}`,
          `SUMMARY:${title}`,
          'END:VEVENT',
          'END:VCALENDAR',
          '',
        ]
        return context.text(lines.join('\r\n'), 200, { 'content-type': 'text/calendar' })
      })
  )
}
