import type { ActivityEntry } from '@/core/state/modules/activity_lists'
import type { EventDateType } from './events'
import type { Id } from './records'

/** A past attempt at a test. */
export interface TestResult {
  id: Id
  date: string
  status: number
  /** Questions answered right, their share of all, and the points for them. */
  score: number
  percent: number
  test_score: number
  [field: string]: unknown
}

/**
 * One entry of an activity list: as the server sends it, with `uid`, `has_requirement` and, on reactions,
 * position and kind added when the list is built. Which fields are there depends on `type_slug`.
 */
export interface ActivityRecord extends ActivityEntry {
  hierarchy_order: number
  type_id: Id
  item_id: Id
  id: Id
  uid: string
  type_slug: string
  type_activity: 'module' | 'test' | 'game' | 'reaction_evaluation'
  type_title: string
  title?: string
  description?: string

  parent_id?: Id | null | ''
  parent_slug?: string
  parent_title?: string
  avaliable_in?: string | null
  is_blocked?: boolean
  has_requirement: boolean

  user_watch?: boolean
  is_approved?: boolean
  date_approved?: string | null
  user_play?: boolean
  answered?: boolean
  allowed_to_answer?: boolean
  user_score?: number | null
  score?: number
  user_approved?: number | null

  user_test_results?: TestResult[]
  qty_attempted?: number
  maximum_attempts?: number | null
  minimum_score?: number | null
  qty_questions?: number
  time_to_answer?: string | null
  /** A test of a face-to-face class: its id there, and whether it may be taken now. */
  event_date_test_id?: Id
  allowed_to_test?: boolean
  evaluation_questions?: unknown[]

  /** An address, or markup. Of a PDF file it is a list: the pictures of its pages. */
  resource?: string
  current_time?: number | null
  playlist?: string | null
  fallback?: string | null
  scorm_url?: string | null
  resource_scorm_cloud?: string | null
  current_slide?: number | null
  total_slides?: number | null
  updated_date?: string
  /** A game's data as JSON text. */
  params?: string
  allow_to_skip?: boolean

  /** Of a transmission: when it begins and, in a face-to-face class, ends. */
  transmission_date?: string
  transmission_date_end?: string
  timezone?: string
  webcast_type_slug?: string | null
  /** 1 while it is live, 4 once it has ended; on a date of a face-to-face class 5, 6 and 8 too. */
  status?: number
  /** 4 for a transmission on a page of somebody else, whose address is in `embed`. */
  webcast_type?: number
  embed?: string | null
  webcast_player_hls_playback_url?: string | null
  use_chat?: boolean
  /** What learners write is read by somebody before it is shown. */
  chat_moderated?: boolean
  /** Of a meeting: 1 for a room inside the page, 5 for the second meeting service, any other for an address in `embed`. */
  platform_type?: number | null
  code_room?: string | null
  date_class?: string | null
  live_class_user_subscribed?: boolean
  /** The date of the face-to-face class to which it belongs. */
  event_id?: Id
  presential_event_date_type_slug?: EventDateType
}
