import type { EventKind } from '@/api/events'
import { $dateUtil } from '@/core/helpers/dates'
import { type AnyEventRecord, getEventKindConfig } from './event_kinds'

/** Moves the events that start today to the top of a list. Otherwise, the order stays the same. */
export function moveTodaysEventsToTop<T extends AnyEventRecord>(kind: EventKind, events: T[]) {
  const startsToday = (event: T) => $dateUtil.isSameDay(getEventKindConfig(kind).getStartTimes(event)[0])
  return [...events.filter(startsToday), ...events.filter((event) => !startsToday(event))]
}
