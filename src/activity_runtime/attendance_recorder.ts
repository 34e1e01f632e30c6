import { inject, type InjectionKey, onBeforeUnmount, provide } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { useEventBusListener } from '@/core/event_bus'
import { logError } from '@/core/reporting/log_error'
import { dispatch, getter } from '@/core/state'
import { isTemporaryError, sendWithRetries } from '@/shared/retry_request'
import { useIsUnmounted } from '@/shared/use_is_unmounted'
import { type ActivityContext, useActivityContext } from './activity_context'
import { findBroadcast } from './activity_menu_rules'
import { type AttendanceRules, attendanceRules } from './attendance_rules'
import { createPresence } from './presence'

// Records who attends a broadcast or meeting, in two places. A request tells the server that the user has joined.
// Firestore stores when the user joins, loses the connection and leaves.

interface AttendanceRecorder {
  /**
   * Only sends the request. For meetings on an external page, because the app can't see when the user leaves them.
   * Returns whether the server has accepted the request.
   */
  reportJoin: (activity: ActivityRecord) => Promise<boolean>
  /**
   * Sends the request. Then Firestore shows the user as present until `leave` is called. If the player is unmounted before the
   * server has responded, the response is ignored.
   */
  join: (activity: ActivityRecord, isPlayerUnmounted: () => boolean) => Promise<void>
  leave: (activity: ActivityRecord) => void
}

const attendanceRecorderKey: InjectionKey<AttendanceRecorder> = Symbol('attendance recorder')

/** Creates the `AttendanceRecorder` for all players on this page. Events without a broadcast or meeting have none. */
export function provideAttendanceRecorder() {
  const activityContext = useActivityContext()
  const rules = attendanceRules[activityContext.name]
  if (!rules) return
  const { leavePage, ...attendanceRecorder } = createAttendanceRecorder(activityContext, rules)
  provide(attendanceRecorderKey, attendanceRecorder)
  // Before a sign-out, leave at once. `onBeforeUnmount` runs too late, when the user is already
  // signed out of Firestore.
  useEventBusListener('sessionEnds', leavePage)
  onBeforeUnmount(leavePage)
}

export const useAttendanceRecorder = (): AttendanceRecorder => inject(attendanceRecorderKey)!

/** Records the user as present until the component is unmounted. */
export function useRecordAttendance(activity: ActivityRecord) {
  const attendanceRecorder = useAttendanceRecorder()
  void attendanceRecorder.join(activity, useIsUnmounted())
  onBeforeUnmount(() => attendanceRecorder.leave(activity))
}

function createAttendanceRecorder(activityContext: ActivityContext, rules: AttendanceRules) {
  const { store } = activityContext.config
  const presence = createPresence(rules)
  /** The last activity that the user has joined. It stays the same when the user leaves the activity. */
  let lastJoinedActivity: ActivityRecord | undefined
  let hasLeftPage = false

  /** Returns whether the server has accepted the request, or 'retry' if the request has failed, but may succeed later. */
  async function sendJoinRequest(activity: ActivityRecord): Promise<boolean | 'retry'> {
    try {
      const httpStatus = await rules.sendJoinRequest(activityContext.ids, activity)
      if (rules.isWatchedAfter?.(httpStatus)) dispatch(`${store}/SET_ACTIVITY_DATA`, [activity, { user_watch: true }])
      return httpStatus === 200
    } catch (error) {
      logError(error)
      return isTemporaryError(error) ? 'retry' : false
    }
  }

  const reportJoin = async (activity: ActivityRecord) => (await sendJoinRequest(activity)) === true

  async function join(activity: ActivityRecord, isPlayerUnmounted: () => boolean) {
    lastJoinedActivity = activity
    const isRejoining = Boolean(activity.user_watch)
    if (isRejoining && rules.ignoresRejoining?.(activity)) return

    const isStillAttending = () => !isPlayerUnmounted() && !hasLeftPage
    const needsRequest = !isRejoining || !rules.skipsRequestWhenRejoining
    // If the server is busy, retry. Otherwise the user would count as absent.
    const isReported = !needsRequest || (await sendWithRetries(() => sendJoinRequest(activity), isStillAttending))
    if (isReported && isStillAttending()) presence.start(activity)
  }

  function leave(activity: ActivityRecord) {
    // When the user leaves the page, the player calls this function after `leavePage`. Don't record it twice.
    if (!hasLeftPage) presence.stop(activity)
  }

  function leavePage() {
    if (lastJoinedActivity) {
      leave(lastJoinedActivity)
    } else if (rules.alwaysRecordsLeaving) {
      const broadcast = findBroadcast(getter(`${store}/activities`) as ActivityRecord[])
      if (broadcast) leave(broadcast)
    }
    hasLeftPage = true
  }

  return { reportJoin, join, leave, leavePage }
}
