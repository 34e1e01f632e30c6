import type { LoungeTemplateRecord } from '@/api/events'
import type { Id } from '@/api/records'
import { dispatch, getter } from '@/core/state'

// Some webinars have a lounge (a waiting room) instead of a page. Its template contains an image and the positions of the
// image's clickable areas. The store has the template of the lounge that the user has opened last, for two reasons:
// - The lounge can show its image before the webinar has loaded.
// - The back button of the activity pages opens the lounge instead of the webinar's page (see `getCourseOrEventRoute`).

export const storeWebinarLounge = (webinarId: Id, template: LoungeTemplateRecord) =>
  dispatch('webinars/SET_LOUNGE_TEMPLATE', [{ ...template, webinar: webinarId }])

export const clearStoredWebinarLounge = () => dispatch('webinars/SET_LOUNGE_TEMPLATE', [''])

/** Returns `undefined` if the store has no template, or the one of another webinar. */
export function getStoredLoungeTemplate(webinarId: Id) {
  const template = getter('webinars/webcast_lounge_template') as (LoungeTemplateRecord & { webinar?: Id }) | ''
  const isOfThisWebinar = template && String(template.webinar) === String(webinarId)
  return isOfThisWebinar ? template : undefined
}
