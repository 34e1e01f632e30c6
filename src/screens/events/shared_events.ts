import { reactive } from 'vue'
import type { Id } from '@/api/records'
import type { AnyEventRecord } from '@/content/events/event_kinds'
import { updateEventIfNewer } from '@/content/events/update_event'

/**
 * Keeps one object for each event. The event list and the list of registered events share these objects, so both show
 * every change.
 */
export function createSharedEvents() {
  const eventsById = new Map<Id, AnyEventRecord>()

  function getSharedEvent(loadedEvent: AnyEventRecord, requestedAt: number) {
    const event = eventsById.get(loadedEvent.id) ?? reactive(loadedEvent)
    eventsById.set(event.id, event)
    // If the response is stale, it doesn't overwrite newer data or the user's own changes.
    const isUpdated = updateEventIfNewer(event, loadedEvent, requestedAt)
    // The responses for the two lists contain different fields. So even a stale response can add missing fields.
    // All fields that exist keep their value.
    if (!isUpdated) Object.assign(event, { ...loadedEvent, ...event })
    return event
  }

  /** Returns the shared objects of events from a response. `requestedAt` is the time of the request. */
  return (loadedEvents: AnyEventRecord[], requestedAt: number) =>
    loadedEvents.map((event) => getSharedEvent(event, requestedAt))
}
