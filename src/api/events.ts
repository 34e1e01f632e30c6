import { $http, form } from '@/core/http'
import type { Ids } from '@/core/http/address'
import { endpoint } from './endpoints'
import type { PagedResponse } from './paged'
import type { Id, ImageVariant } from './records'

interface EventRecord {
  id: number
  title: string
  description: string
  /** A name of the time-zone database. Days and hours are shown in this zone, wherever the learner is. */
  timezone: string
  workload: string | number | null
  score: number
  avg_stars: number | null
  starred?: boolean
  liked: boolean
  likes: number
}

/** How one date of a face-to-face class is held. */
export type EventDateType = 'presential_event' | 'live_class' | 'webcast'

/** One date of a face-to-face class. */
export interface EventDate {
  /** A bare day, which would shift between zones: show the day of `hr_start`. */
  event_date: string
  hr_start: string
  hr_end: string
  /** 1 for a date that is held in person. */
  presential_event_date_type: number
  presential_event_date_type_slug: EventDateType
}

export interface PresentialEventRecord extends EventRecord {
  code: string | null
  presential_event_images: ImageVariant[]
  /** The first one drives every rule about time. */
  event_dates: EventDate[]
  address: Record<'address' | 'number' | 'complement' | 'neighborhood' | 'city' | 'state', string> | null
  /** 1 pre-scheduled, 2 scheduled, 3 in progress, 4 intermission, 5 awaiting results, 6 reproved, 7 cancelled, 8 finished, 9 template. */
  status: number
  /** Learners are only invited to a "closed" one. */
  presential_event_type_slug: 'opened' | 'closed'
  /** 1 approved, 2 reproved; otherwise there is no result yet. */
  presential_event_user_result_status: number | null
  presential_event_user_result_date: string | null
  user_subscribed: boolean
  qty_vacancies: number
  /** Whether the learner may take it, and how far they are: inside a trail's catalogue. */
  user_is_allowed: boolean
  user_progress: number
  approved: boolean
  qty_presential_activities: number
  qty_presential_evaluations: number
  qty_presential_materials: number
}

type Hotspot = 'intro' | 'watch' | 'material' | 'exit'

/** The picture of a lounge. Its hotspots have no look of their own: a position is style text that places and sizes one. */
export interface LoungeTemplateRecord extends Partial<Record<`btn_${Hotspot}_position${'' | '_small'}`, string | null>> {
  background_image: string
  show_control_btns: boolean
}

export interface WebcastRecord extends EventRecord {
  webcast_images: ImageVariant[]
  transmission_date: string
  /** 1 live, 4 finished. */
  status: number
  /** 4 for one that takes place on a page of somebody else. */
  webcast_type: number
  webcast_type_slug: string
  webcast_user_subscribed: boolean
  /** The learner has watched the transmission; only when the webinar itself is read. */
  user_watch?: boolean
  /** 1 approved, 2 reproved; otherwise there is no result yet. */
  webcast_user_result_status: number | null
  user_result?: string | null
  unpublish_date: string | null
  /** A webinar with one opens in a lounge that is drawn from it. */
  webcast_lounge_template: LoungeTemplateRecord | null
  qty_webcast_tests: number
  qty_webcast_evaluations: number
  qty_webcast_materials: number
}

export interface LiveClassRecord extends EventRecord {
  code: string | null
  live_class_images: ImageVariant[]
  transmission_date: string
  /** 1 live, 4 finished. */
  status: number
  /** Learners are only invited to type 2. */
  type: number
  type_slug: string
  vacancies: number
  live_class_user_subscribed: boolean
  /** 1 approved, 2 reproved; otherwise there is no result yet. */
  live_class_user_result_status: number | null
  unpublish_date: string | null
  qty_live_class_tests: number
  qty_live_class_evaluations: number
  qty_live_class_materials: number
}

/** Every kind of event, under the name of its list. */
export interface EventRecords {
  presentials: PresentialEventRecord
  webinars: WebcastRecord
  live_classes: LiveClassRecord
}

export type EventKind = keyof EventRecords

/** The event's id, the trail's when it is opened inside one, and that of the catalogue in which the trail holds a face-to-face class. */
export type EventIds = Ids & { id: Id; id_trail?: Id; id_catalog?: Id }

const lists: Record<EventKind, string> = {
  presentials: '/zandrel_presential/presential/',
  webinars: '/zandrel_webcasts/webcasts_new/',
  live_classes: '/zandrel_live_classes/live_classes_new/',
}

export const readEvents = async <K extends EventKind>(kind: K, params: Record<string, unknown>) =>
  (await $http.get<PagedResponse<EventRecords[K]>>(lists[kind], { params })).data

const available = {
  webinars: '/zandrel_webcasts/webcasts_available/',
  live_classes: '/zandrel_live_classes/live_classes_available/',
}

/** Some of what the learner may see, for the home page. */
export const readAvailableEvents = async <K extends keyof typeof available>(kind: K) =>
  (await $http.get<PagedResponse<EventRecords[K]>>(available[kind], { params: { page_size: 3 } })).data.results

const registrations: Record<EventKind, string> = {
  presentials: 'list_presentials_subscribed/',
  webinars: 'list_webcasts_subscribed/',
  live_classes: 'list_live_classes_subscribed/',
}

/** The events for which the learner is registered. */
export const readRegistrations = <K extends EventKind>(kind: K) => $http.list<EventRecords[K]>(lists[kind] + registrations[kind])

export const readEvent = async <K extends EventKind>(kind: K, ids: EventIds) =>
  (await $http.get<EventRecords[K]>(endpoint(kind, 'record', ids), { ids })).data

/** One request both registers and unregisters, so it must never be sent twice for one press. Tells whether the learner is registered now. */
export const toggleRegistration = async (kind: EventKind, ids: EventIds, receive_notifications: boolean) =>
  (await $http.post<{ orientation: string }>(endpoint(kind, 'registration', ids), form({ receive_notifications }), { ids, mayBeEmpty: false })).data.orientation === 'subscribed'
