import type { EventKind, EventRecords } from '@/api/events'
import type { ImageVariant } from '@/api/records'
import type { EventBusPayloads } from '@/core/event_bus'

// The differences between face-to-face classes, webinars and live classes. Most of them are field names of the server.

interface EventKindConfig<Event> {
  /** The event kind in text keys, such as "webinar" in `register_for_the_webinar`. */
  textKeyName: 'presential_class' | 'webinar' | 'live_class'
  /** The key of the event kind in `activityContexts`. The activities of a class session may have another key. */
  activityContextName: 'presential' | 'webinar' | 'live_class'
  /** The `$eventBus` event that reloads the list of events for which the user is registered. */
  reloadRegisteredEvents: keyof EventBusPayloads & `reloadSubscribed${string}`
  /** The field that says whether the user is registered. */
  registeredField: keyof Event
  /** The field with the user's result, one of `resultStatuses`. */
  resultField: keyof Event
  /** The field with the number of free seats. Webinars have no limit. */
  freeSeatsField?: keyof Event
  /** Whether only invited users can take part. */
  isInvitedOnly: (event: Event) => boolean
  /** Returns the start time of the event. A face-to-face class has one for each session. */
  getStartTimes: (event: Event) => string[]
  getImages: (event: Event) => ImageVariant[] | null | undefined

  /** Size of the image on the card. */
  cardImageSize: 'large' | 'small'
  /** Returns the title for the card. */
  getCardTitle: (event: Event) => string
  /** Returns the short code that the card shows below the title, such as "WEB-12". */
  getCardCode?: (event: Event) => string | null
  /** Returns the user's result for the icon on the card, such as "approved". */
  getCardResult?: (event: Event) => string | null | undefined
}

/** The `type` of live classes that are by invitation only. */
const invitedOnlyLiveClassType = 2

const eventKinds: { [K in EventKind]: EventKindConfig<EventRecords[K]> } = {
  presentials: {
    textKeyName: 'presential_class',
    activityContextName: 'presential',
    reloadRegisteredEvents: 'reloadSubscribedPresential',
    registeredField: 'user_subscribed',
    resultField: 'presential_event_user_result_status',
    freeSeatsField: 'qty_vacancies',
    isInvitedOnly: ({ presential_event_type_slug }) => presential_event_type_slug === 'closed',
    getStartTimes: ({ event_dates }) => (event_dates ?? []).map(({ hr_start }) => hr_start),
    getImages: ({ presential_event_images }) => presential_event_images,
    cardImageSize: 'large',
    getCardTitle: ({ title }) => title,
    getCardCode: ({ code }) => code,
    getCardResult: ({ approved }) => (approved ? 'approved' : null),
  },
  webinars: {
    textKeyName: 'webinar',
    activityContextName: 'webinar',
    reloadRegisteredEvents: 'reloadSubscribedWebinar',
    registeredField: 'webcast_user_subscribed',
    resultField: 'webcast_user_result_status',
    isInvitedOnly: () => false,
    getStartTimes: ({ transmission_date }) => [transmission_date],
    getImages: ({ webcast_images }) => webcast_images,
    cardImageSize: 'small',
    getCardTitle: ({ title }) => title,
    getCardResult: ({ user_result }) => user_result,
  },
  live_classes: {
    textKeyName: 'live_class',
    activityContextName: 'live_class',
    reloadRegisteredEvents: 'reloadSubscribedLiveClass',
    registeredField: 'live_class_user_subscribed',
    resultField: 'live_class_user_result_status',
    freeSeatsField: 'vacancies',
    isInvitedOnly: ({ type }) => type === invitedOnlyLiveClassType,
    getStartTimes: ({ transmission_date }) => [transmission_date],
    getImages: ({ live_class_images }) => live_class_images,
    cardImageSize: 'small',
    getCardTitle: ({ code, title }) => [code, title].filter(Boolean).join(' - '),
  },
}

export type AnyEventRecord = EventRecords[EventKind]

/** Returns the settings of an event kind. Only pass events of this kind to their functions. */
export const getEventKindConfig = (kind: EventKind) => eventKinds[kind] as unknown as EventKindConfig<AnyEventRecord>

/** Whether the user is registered for the event. */
export const isRegisteredForEvent = (kind: EventKind, event: AnyEventRecord) =>
  Boolean(event[getEventKindConfig(kind).registeredField])
