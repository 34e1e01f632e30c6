import { reactive } from 'vue'
import { type EventKind, readEvents, readRegisteredEvents } from '@/api/events'
import type { Id } from '@/api/records'
import type { TextKey } from '@/texts'
import type { CatalogueConfig } from '@/content/catalogue/catalogue'
import { categoryTagAndGroupFilterSelects } from '@/content/catalogue/catalogue_filters'
import { updateEventIfNewer } from '@/content/events/change_event_registration'
import type { AnyEventRecord } from '@/content/events/event_kinds'
import { $dateUtil } from '@/core/helpers/dates'

interface EventListSettings {
  /** The server's status codes for upcoming and for finished events. */
  status: readonly [upcoming: number, finished: number]
  searchCategory: string
  phoneHeading?: TextKey
  /** Whether today's events are moved to the top of each loaded page of the list. */
  showsTodayFirst?: true
  /** Whether the list of registered events shows only upcoming events, starting with the next one. */
  hidesPastRegistrations?: true
  /** The width of a registered event's card on phones, as a fraction of the screen width. */
  phoneWidth: number
  /** The width of the card if the user is registered for a single event. */
  phoneWidthAlone?: number
}

const broadcastSettings = {
  status: [1, 4],
  showsTodayFirst: true,
  hidesPastRegistrations: true,
  phoneWidth: 3 / 4,
  phoneWidthAlone: 1,
} as const

const eventListSettings: Record<EventKind, EventListSettings> = {
  presentials: { status: [2, 8], searchCategory: 'presential-courses', phoneHeading: 'events', phoneWidth: 7 / 12 },
  webinars: { ...broadcastSettings, searchCategory: 'webinars' },
  live_classes: { ...broadcastSettings, searchCategory: 'live-classes' },
}

const getStart = (event: AnyEventRecord) => ('transmission_date' in event ? event.transmission_date : undefined)
const isToday = (event: AnyEventRecord) => $dateUtil.isSameDay(getStart(event))
const sortTodayFirst = (events: AnyEventRecord[]) => events.toSorted((a, b) => Number(isToday(b)) - Number(isToday(a)))

/** Returns the configuration of the event list, and of the list of registered events above it. */
export function createEventListConfig(kind: EventKind) {
  const {
    status: [upcoming, finished],
    showsTodayFirst,
    hidesPastRegistrations,
    phoneWidth,
    phoneWidthAlone,
    ...catalogueSettings
  } = eventListSettings[kind]

  /**
   * All loaded events by their id. The event list and the list of registered events share these
   * objects, so both show every change.
   */
  const eventsById = new Map<Id, AnyEventRecord>()

  /**
   * Merges an event from a response into the shared object. A stale response doesn't overwrite
   * newer data or the user's own changes.
   */
  function getSharedEvent(loadedEvent: AnyEventRecord, requestedAt: number) {
    const event = eventsById.get(loadedEvent.id) ?? reactive(loadedEvent)
    eventsById.set(loadedEvent.id, event)
    // The responses for the two lists contain different fields of an event. So even a stale
    // response can add missing fields.
    if (!updateEventIfNewer(event, loadedEvent, requestedAt)) Object.assign(event, { ...loadedEvent, ...event })
    return event
  }

  const catalogue: CatalogueConfig<EventKind, AnyEventRecord> = {
    kind,
    ...catalogueSettings,
    async load(query) {
      const requestedAt = performance.now()
      const page = await readEvents(kind, query)
      const events = page.results.map((event) => getSharedEvent(event, requestedAt))
      return { ...page, results: showsTodayFirst ? sortTodayFirst(events) : events }
    },
    query: {
      search: 'search',
      selected_areas: 'areas',
      selected_groups: 'user_groups',
      selected_tags: 'tags',
      progress: 'status',
    },
    selects: categoryTagAndGroupFilterSelects,
    toggles: [
      { name: 'progress', value: 'to-do', label: 'next', icon: 'fal fa-battery-empty', serverValue: upcoming },
      { name: 'progress', value: 'finished', label: 'finished', icon: 'fal fa-battery-full', serverValue: finished },
    ],
  }

  async function loadRegisteredEvents() {
    const requestedAt = performance.now()
    const events = (await readRegisteredEvents(kind)).map((event) => getSharedEvent(event, requestedAt))
    return hidesPastRegistrations
      ? events.filter((event) => $dateUtil.dateDifferece(getStart(event)) > 0).toReversed()
      : events
  }

  return { catalogue, registeredEvents: { load: loadRegisteredEvents, phoneWidth, phoneWidthAlone } }
}
