import { $http } from '@/core/http'
import type { Id } from './records'

/** An event of the rewards programme. Face-to-face classes and webinars are in `events.ts`. */
export interface ProgrammeEventRecord {
  id: Id
  title: string
  /** Users may only see events with the status `visibleProgrammeEventStatus`. */
  status: number
  start_date: string
  end_date: string
  timezone: string
  image?: string | null
  short_description?: string | null
  /** HTML. */
  description?: string | null
  address?: ProgrammeEventAddress | '' | null
  /** Reward levels whose participants may sign up. */
  reward_levels?: Id[] | null
  is_subscribed: boolean
  checkin_date?: string | null
  ics_file_url?: string | null
}

interface ProgrammeEventAddress {
  address: string
  number?: string | null
  complement?: string | null
  neighborhood?: string | null
  city?: string | null
  state?: string | null
  postal_code?: string | null
}

const base = '/zandrel_events_qrcode'

export const readRewardsProgrammeEvents = () => $http.list<ProgrammeEventRecord>(`${base}/events/`)

/** Signs the user up for the event, or cancels the sign-up. This GET request changes data on the server. */
export async function toggleRewardsProgrammeEventSignUp(id: Id) {
  const { data } = await $http.get<Pick<ProgrammeEventRecord, 'id' | 'is_subscribed'>>(
    `${base}/events/:id/subscribe/`,
    { ids: { id } },
  )
  return data
}

export interface EventCheckInCode {
  event: Id
  code: string
}

/**
 * Checks the user in to an event of the rewards programme. Returns the check-in time, or the
 * current time if the server sends none.
 */
export async function checkInToEvent({ event, code }: EventCheckInCode) {
  const { data } = await $http.post<{ checkin_date?: string }>(
    `${base}/event_qrcode_checkin/:event/:code/`,
    {},
    { ids: { event, code } },
  )
  return data.checkin_date ?? new Date().toISOString()
}
