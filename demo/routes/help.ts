/*
 * Serves the questions and categories of the help page to signed-in users, and a contact form that
 * is open to visitors too. The form's subjects depend on the requested language, and an unknown
 * language gives an empty list. A submitted form becomes one text in the list of sent messages in
 * the shared state.
 */
import { Hono } from 'hono'
import { contactFormSubjects, faqCategories, faqEntries } from '../data/help'
import { createHttpError, getRequestBody, getSignedInUser, toArray } from '../http'
import type { DemoState } from '../state'

/** Frequently asked questions, and the contact form for the company's support. */
export const createFaqAndContactFormRoutes = (state: DemoState) =>
  new Hono()
    .get('/zandrel_faq/faq/', (context) => context.json(getSignedInUser(context) && faqEntries))
    .get('/zandrel_faq/categories/', (context) => context.json(getSignedInUser(context) && faqCategories))
    // Visitors can use the contact form without signing in.
    .get('/clients/help_topics/', (context) =>
      context.json((contactFormSubjects[context.req.query('language_id') ?? ''] ?? []).map((title) => ({ title }))),
    )
    .post('/admin_faq/help/', (context) => {
      const { name, email, subject, message, attachments } =
        getRequestBody<Record<string, string | string[] | undefined>>(context)
      // The type check also rejects a field that arrives as a list.
      if (![name, email, subject, message].every((text) => typeof text === 'string' && text.trim()))
        throw createHttpError(400, { detail: 'A required field is empty.' })
      // A single attachment can arrive as a plain string. As a list, each URL gets its own line at
      // the end of the message.
      const imageUrls = attachments ? toArray(attachments) : []
      state.sentMessages.push({
        to: 'The support',
        text: [`${name} (${email}): ${subject}`, message, ...imageUrls].join('\n'),
      })
      return context.json({})
    })
