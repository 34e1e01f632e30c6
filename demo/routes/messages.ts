/*
 * Gives each user an inbox that lives in memory for as long as these routes do. The list shows
 * titles and dates only. Opening a message returns its text and records when it was opened, which
 * the list then reports.
 */
import { Hono } from 'hono'
import { createInboxMessages, type DemoInboxMessage } from '../data/messages'
import type { DemoUser } from '../data/users'
import { createHttpError, getSignedInUser } from '../http'

/** The inbox of each user, with messages from the company. */
export function createInboxRoutes(): Hono {
  const inboxes = new Map<DemoUser, DemoInboxMessage[]>()
  const getInbox = (user: DemoUser) => {
    // Filled at the first access and then reused. A new list per request would forget which
    // messages were opened.
    if (!inboxes.has(user)) inboxes.set(user, createInboxMessages())
    return inboxes.get(user)!
  }

  return new Hono()
    .get('/zandrel_messages/messages/', (context) =>
      context.json(
        getInbox(getSignedInUser(context)).map(({ message_id, title, send_date, opened_date }) => ({
          message_id,
          title,
          send_date,
          opened_date,
        })),
      ),
    )
    .get('/zandrel_messages/messages/:id/', (context) => {
      const message = getInbox(getSignedInUser(context)).find(
        ({ message_id }) => String(message_id) === context.req.param('id'),
      )
      if (!message) throw createHttpError(404)
      // Set only once, so opening the message again keeps the first date.
      message.opened_date ??= new Date().toISOString()
      const { title, send_date, body } = message
      return context.json({ title, send_date, body })
    })
}
