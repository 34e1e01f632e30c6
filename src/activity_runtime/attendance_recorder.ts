import { inject, type InjectionKey, onBeforeUnmount, provide } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import type { Id } from '@/api/records'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { realtime, serverTimePlaceholder } from '@/core/realtime'
import { logError } from '@/core/reporting/log_error'
import { dispatch, getter } from '@/core/state'
import { retryRequestUntilAccepted } from '@/shared/retry_request'
import { type ActivityContext, useActivityContext } from './activity_context'
import { type AttendanceRules, attendanceRules } from './attendance_rules'

// Records who attends a broadcast or meeting, in two places. A request tells the server that the user has joined.
// Firestore stores when the user joins, loses the connection and leaves.

interface AttendanceRecorder {
  /** Tells the server that the user has joined. Returns whether the server accepted the request. */
  reportJoin: (activity: ActivityRecord) => Promise<boolean>
  /** Tells the server that the user has joined. Firestore shows the user as present until `leave` is called. */
  join: (activity: ActivityRecord) => Promise<void>
  leave: (activity: ActivityRecord) => void
}

const attendanceRecorderKey: InjectionKey<AttendanceRecorder> = Symbol('attendance recorder')

/** Creates the `AttendanceRecorder` for all players on this page. */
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
  void attendanceRecorder.join(activity)
  onBeforeUnmount(() => attendanceRecorder.leave(activity))
}

function createAttendanceRecorder(activityContext: ActivityContext, rules: AttendanceRules) {
  const { store } = activityContext.config
  /** The activity that the user is attending. */
  let currentActivity: ActivityRecord | undefined
  /** The last activity that the user joined. */
  let lastActivity: ActivityRecord | undefined
  let hasLeftPage = false
  let stopWatchingConnection = () => {}

  const hasEnded = ({ status = 0 }: ActivityRecord) => rules.endedStatuses.includes(status)

  /** Returns the HTTP status, or 0 if there was no response. */
  async function sendJoinRequest(activity: ActivityRecord) {
    try {
      const httpStatus = await rules.sendJoinRequest(activityContext.ids, activity)
      if (rules.isWatchedAfter?.(httpStatus)) dispatch(`${store}/SET_ACTIVITY_DATA`, [activity, { user_watch: true }])
      return httpStatus
    } catch (error) {
      logError(error)
      return getErrorResponse(error)?.status ?? 0
    }
  }

  const reportJoin = async (activity: ActivityRecord) => (await sendJoinRequest(activity)) === 200

  async function join(activity: ActivityRecord) {
    currentActivity = activity
    lastActivity = activity
    const isRejoining = Boolean(activity.user_watch)
    if (isRejoining && rules.ignoresRejoining?.(activity)) return

    if (!isRejoining || !rules.skipsRequestWhenRejoining) {
      // If the server is busy, retry. Otherwise the user would count as absent.
      const httpStatus = await retryRequestUntilAccepted(
        () => sendJoinRequest(activity),
        () => currentActivity === activity,
      )
      if (httpStatus !== 200) return
    }

    const hasLeftMeanwhile = currentActivity !== activity
    if (hasLeftMeanwhile || hasEnded(activity)) return
    stopWatchingConnection = realtime.watchConnection((isConnected) =>
      writePresence(rules.pathPrefix, activity.id, isConnected ? 'on' : 'off'),
    )
  }

  function leave(activity: ActivityRecord) {
    // When the user leaves the page, the player calls this function too. But `leavePage` has already recorded it.
    if (hasLeftPage) return
    stopWatchingConnection()
    stopWatchingConnection = () => {}
    currentActivity = undefined
    if (!hasEnded(activity)) writePresence(rules.pathPrefix, activity.id, 'off')
  }

  function leavePage() {
    const activityToLeave = lastActivity ?? (rules.alwaysRecordsLeaving && getBroadcast())
    if (activityToLeave) leave(activityToLeave)
    hasLeftPage = true
  }

  function getBroadcast() {
    const [firstActivity] = getter(`${store}/activities`) as ActivityRecord[]
    return firstActivity?.hierarchy_order === 1 ? firstActivity : undefined
  }

  return { reportJoin, join, leave, leavePage }
}

/** Stores in Firestore whether the user is online in a broadcast or meeting. */
function writePresence(pathPrefix: AttendanceRules['pathPrefix'], eventId: Id, state: 'on' | 'off') {
  const fields = { st: state, dt: serverTimePlaceholder, we: eventId }
  realtime
    .write(async ({ write, add }, userId) => {
      await write(`${pathPrefix}_user_online/${userId}`, fields)
      await add(`${pathPrefix}_user_status/${eventId}/${userId}`, fields)
    })
    .catch(logError)
}
