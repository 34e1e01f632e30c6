import type { ActivityRecord } from '@/api/activities'
import { liveEventStatuses } from '@/api/status_codes'
import { getMinutesUntil } from '@/core/helpers/data_expiry'

// Rules for the broadcast of an event. The page of the event and the activity menu share them.

/** In minutes. Users can open the broadcast of a live class this long before its start. */
export const liveClassEarlyEntryMinutes = 15

/**
 * The first activity is the event itself: the broadcast of a webinar or live class, or a session of a face-to-face class.
 * All others are tests and evaluations.
 */
export const isBroadcast = ({ hierarchy_order }: ActivityRecord) => hierarchy_order === 1

/** Whether the user can open the broadcast of a live class. `liveStatus` is its status from Firestore. */
export function isLiveClassBroadcastOpen(broadcast: ActivityRecord, liveStatus: number, now: Date) {
  const isRegistered = broadcast.live_class_user_subscribed !== false
  const isTooEarly = getMinutesUntil(broadcast.transmission_date, now) > liveClassEarlyEntryMinutes
  return isRegistered && !isTooEarly && liveStatus !== liveEventStatuses.ended
}
