import type { LocalizedBody } from '@/api/agreements'
import type { Id } from '@/api/records'

/** The text in the learner's language, also an empty one; else the first that says something. */
export const localizedBody = (texts: LocalizedBody[], wanted: Id) =>
  (texts.find(({ language, body }) => String(language) === String(wanted) && body !== null) ?? texts.find(({ body }) => body))?.body ?? ''
