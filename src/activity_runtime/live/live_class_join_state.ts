import type { ActivityRecord } from '@/api/activities'
import { classSessionStatuses, liveEventStatuses } from '@/api/status_codes'
import { getMinutesUntil } from '@/core/helpers/data_expiry'

/** In minutes. Users can join a live class this long before its start. */
const joinMinutesBeforeStart = 20
/** In minutes. Users can join a live class until this long after its start. */
const joinMinutesAfterStart = 180

/**
 * Returns whether users can join a live class now.
 * The server sets the status to "live" days before the class. So the start of the class counts, too.
 */
export function getLiveClassJoinState(
  { status, date_class, transmission_date }: Pick<ActivityRecord, 'status' | 'date_class' | 'transmission_date'>,
  now: Date,
): 'waiting' | 'open' | 'ended' {
  if (status !== liveEventStatuses.live && status !== classSessionStatuses.liveClassIsLive) return 'ended'
  const start = date_class || transmission_date
  if (!start) return 'open'
  const minutesToStart = getMinutesUntil(start, now)
  if (minutesToStart < -joinMinutesAfterStart) return 'ended'
  return minutesToStart > joinMinutesBeforeStart ? 'waiting' : 'open'
}
