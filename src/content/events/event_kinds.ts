import type { EventKind, EventRecords } from '@/api/events'
import type { ImageVariant } from '@/api/records'
import { classStatuses, liveEventStatuses } from '@/api/status_codes'
import type { EventBusPayloads } from '@/core/event_bus'

interface EventKindConfig<Event> {
  /** Name of the event kind in text keys, such as "webinar" in `register_for_the_webinar`. */
  name: 'presential_class' | 'webinar' | 'live_class'
  /** The `$eventBus` event that reloads the user's registrations. */
  reload: keyof EventBusPayloads & `reloadSubscribed${string}`
  /** The field that says whether the user is registered. */
  registered: keyof Event
  /** The field with the user's result. */
  result: keyof Event
  /** The field with the number of free seats. */
  seats?: keyof Event
  /** Returns the start times of the event, one for each date. */
  dates: (event: Event) => string[]
  /** Returns the end time of the last date. Only face-to-face classes have an end time. */
  end?: (event: Event) => string | undefined
  /** Whether only invited users can take part. */
  isInvitedOnly?: (event: Event) => boolean
  /** What the event's `status` numbers mean while the event takes place. */
  running: Partial<Record<number, 'in_progress' | 'intermission' | 'live'>>
  /** Returns the short code of the event, such as "WEB-12". The card shows it below the title. */
  code?: (event: Event) => string | null
  /** Returns the title for the card. By default, the title of the event. */
  title?: (event: Event) => string
  images: (event: Event) => ImageVariant[]
  /** Size of the image on the card. */
  image: 'large' | 'small'
  /** Returns the user's result, for the icon on the card. */
  mark?: (event: Event) => string | null | undefined
}

/** The differences between face-to-face classes, webinars and live classes. */
const eventKinds: { [K in EventKind]: EventKindConfig<EventRecords[K]> } = {
  presentials: {
    name: 'presential_class',
    reload: 'reloadSubscribedPresential',
    registered: 'user_subscribed',
    result: 'presential_event_user_result_status',
    seats: 'qty_vacancies',
    dates: ({ event_dates }) => (event_dates ?? []).map(({ hr_start }) => hr_start),
    end: ({ event_dates }) => event_dates?.at(-1)?.hr_end,
    isInvitedOnly: ({ presential_event_type_slug }) => presential_event_type_slug === 'closed',
    running: {
      [classStatuses.scheduled]: 'in_progress',
      [classStatuses.inProgress]: 'in_progress',
      [classStatuses.intermission]: 'intermission',
    },
    images: ({ presential_event_images }) => presential_event_images,
    image: 'large',
    code: ({ code }) => code,
    mark: ({ approved }) => (approved ? 'approved' : null),
  },
  webinars: {
    name: 'webinar',
    reload: 'reloadSubscribedWebinar',
    registered: 'webcast_user_subscribed',
    result: 'webcast_user_result_status',
    dates: ({ transmission_date }) => [transmission_date],
    running: { [liveEventStatuses.live]: 'live' },
    images: ({ webcast_images }) => webcast_images,
    image: 'small',
    mark: ({ user_result }) => user_result,
  },
  live_classes: {
    name: 'live_class',
    reload: 'reloadSubscribedLiveClass',
    registered: 'live_class_user_subscribed',
    result: 'live_class_user_result_status',
    seats: 'vacancies',
    dates: ({ transmission_date }) => [transmission_date],
    isInvitedOnly: ({ type }) => type === 2,
    running: { [liveEventStatuses.live]: 'live' },
    images: ({ live_class_images }) => live_class_images,
    image: 'small',
    title: ({ code, title }) => [code, title].filter(Boolean).join(' - '),
  },
}

export type AnyEventRecord = EventRecords[EventKind]

/** Returns the settings of an event kind. Only pass events of this kind to their functions. */
export const getEventKindConfig = (kind: EventKind) => eventKinds[kind] as unknown as EventKindConfig<AnyEventRecord>
