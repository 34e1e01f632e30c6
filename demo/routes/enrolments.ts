import { createHttpError, getRequestBody } from '../http'
import type { ContentRepository, ContentRecord } from '../kinds/content_repository'
import { createContentOperationRoutes } from '../kinds/operation_routes'
import type { DemoState } from '../state'

/**
 * Returns whether the user is registered for the event, whether the event is full, and a function
 * that registers or unregisters the user.
 */
function getRegistration({ options }: ContentRepository, record: ContentRecord) {
  const { isRegistered, freeSeats } = options.eventRegistration!
  const event = record as unknown as Record<string, boolean | number>
  return {
    isRegistered: Boolean(event[isRegistered]),
    isFull: freeSeats !== undefined && Number(event[freeSeats]) <= 0,
    toggle() {
      event[isRegistered] = !event[isRegistered]
      if (freeSeats) event[freeSeats] = Number(event[freeSeats]) + (event[isRegistered] ? -1 : 1)
    },
  }
}

/**
 * Enrolment in courses and learning trails, and registration for events. A second request cancels
 * the first request.
 */
export const createEnrolmentRoutes = (state: DemoState) =>
  createContentOperationRoutes(state, {
    'POST enrolment': ({ repository, record }) => {
      const hasStarted = record.is_self_subscribed && repository.getProgress(record).progress > 0
      if (record.is_mandatory || record.is_subscribed || hasStarted)
        throw createHttpError(400, { detail: 'The user can’t change this enrolment.' })
      record.is_self_subscribed = !record.is_self_subscribed
    },

    'POST registration': ({ context, repository, record }) => {
      const { isRegistered, isFull, toggle } = getRegistration(repository, record)
      if (!['true', 'false'].includes(getRequestBody(context).receive_notifications ?? ''))
        throw createHttpError(400, { receive_notifications: ['Required.'] })
      if (isFull && !isRegistered) throw createHttpError(400, { orientation: 'no_vacancy' })
      toggle()
      return { orientation: isRegistered ? 'unsubscribed' : 'subscribed' }
    },
    'GET registrations': ({ repository, user }) => {
      const registeredEvents = repository
        .getRecords(user.record.id)
        .filter((record) => getRegistration(repository, record).isRegistered)
        .map(repository.toResponse)
      return repository.options.eventRegistration!.isListReversed ? registeredEvents.toReversed() : registeredEvents
    },
  })
