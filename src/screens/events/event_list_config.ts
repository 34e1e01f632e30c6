import { type EventKind, readEvents, readRegisteredEvents } from '@/api/events'
import { classStatuses, liveEventStatuses } from '@/api/status_codes'
import type { CatalogueConfig } from '@/content/catalogue/catalogue_config'
import { areaTagAndGroupFilterSelects } from '@/content/catalogue/common_filters'
import { type AnyEventRecord, getEventKindConfig } from '@/content/events/event_kinds'
import { moveTodaysEventsToTop } from '@/content/events/move_todays_events_to_top'
import { $dateUtil } from '@/core/helpers/dates'
import { createSharedEvents } from './shared_events'

// Webinars and live classes have the status "live" long before they begin.
const liveEventFilters = { next: liveEventStatuses.live, finished: liveEventStatuses.ended }

/** The values of `status` that the filters "next" and "finished" send to the server. */
const statusFilters = {
  presentials: { next: classStatuses.scheduled, finished: classStatuses.finished },
  webinars: liveEventFilters,
  live_classes: liveEventFilters,
}

/** The names of the event lists in the search statistics. */
const searchCategories = { presentials: 'presential-courses', webinars: 'webinars', live_classes: 'live-classes' }

/**
 * Returns the configuration of the event list, and a function that loads the registered events above the list. An event
 * that is in both lists is the same object, so both cards show a new registration at once.
 */
export function createEventListConfig(kind: EventKind) {
  const getSharedEvents = createSharedEvents()

  const catalogue: CatalogueConfig<EventKind, AnyEventRecord> = {
    kind,
    async load(query) {
      const requestedAt = performance.now()
      const page = await readEvents(kind, query)
      const events = getSharedEvents(page.results, requestedAt)
      return { ...page, results: kind === 'presentials' ? events : moveTodaysEventsToTop(kind, events) }
    },
    queryParameters: {
      search: 'search',
      selected_areas: 'areas',
      selected_groups: 'user_groups',
      selected_tags: 'tags',
      progress: 'status',
    },
    selects: areaTagAndGroupFilterSelects,
    toggles: [
      {
        name: 'progress',
        value: 'to-do',
        label: 'next',
        icon: 'fal fa-battery-empty',
        serverValue: statusFilters[kind].next,
      },
      {
        name: 'progress',
        value: 'finished',
        label: 'finished',
        icon: 'fal fa-battery-full',
        serverValue: statusFilters[kind].finished,
      },
    ],
    phoneHeading: kind === 'presentials' ? 'events' : undefined,
    searchCategory: searchCategories[kind],
  }

  async function loadRegisteredEvents() {
    const requestedAt = performance.now()
    const events = getSharedEvents(await readRegisteredEvents(kind), requestedAt)
    if (kind === 'presentials') return events
    // Only show upcoming events, starting with the next one. The server sends the latest event first.
    const { getStartTimes } = getEventKindConfig(kind)
    const upcomingEvents = events.filter((event) => $dateUtil.dateDifferece(getStartTimes(event)[0]) > 0)
    return upcomingEvents.toReversed()
  }

  return { catalogue, loadRegisteredEvents }
}
