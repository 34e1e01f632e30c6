import { toRaw } from 'vue'
import type { AnyEventRecord } from './event_kinds'

/** When the data of each event was requested, as `performance.now()`. */
const requestTimes = new WeakMap<object, number>()

/** Updates an event with new data. Returns false and changes nothing if the event already has newer data. */
export function updateEventIfNewer(event: AnyEventRecord, newData: Partial<AnyEventRecord>, requestedAt: number) {
  // Some callers pass the event with Vue's reactive proxy, others without.
  const rawEvent = toRaw(event)
  const previousRequestedAt = requestTimes.get(rawEvent) ?? 0
  if (previousRequestedAt > requestedAt) return false
  requestTimes.set(rawEvent, requestedAt)
  Object.assign(event, newData)
  return true
}
