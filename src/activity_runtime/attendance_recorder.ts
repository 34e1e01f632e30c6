import { inject, type InjectionKey, onBeforeUnmount, provide } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { reportClassSessionJoin, reportLiveClassJoin, reportWebinarJoin } from '@/api/live_sessions'
import type { Id } from '@/api/records'
import { classSessionStatuses, liveEventStatuses } from '@/api/status_codes'
import type { ActivityContextName, CourseOrEventIds } from '@/content/activities/activity_contexts'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { isMobile } from '@/core/platform'
import { realtime, serverTimePlaceholder } from '@/core/realtime'
import { logError } from '@/core/reporting/log_error'
import { dispatch, getter } from '@/core/state'
import { retryRequestUntilAccepted } from '@/shared/retry_request'
import { useActivityContext } from './activity_context'

// Records who attends a broadcast or meeting, in two places. A request tells the server that the user has joined.
// Firestore stores when the user joins, loses the connection and leaves.

interface AttendanceRules {
  /** First part of the paths in Firestore. */
  pathPrefix: 'webcast' | 'live_class'
  /** Tells the server that the user has joined the broadcast or meeting. Returns the HTTP status. */
  reportJoin: (ids: CourseOrEventIds, activity: ActivityRecord) => Promise<number>
  /** Whether the activity counts as watched after a response with this HTTP status. */
  isWatchedAfter?: (httpStatus: number) => boolean
  /** What to do if the user has already watched the activity and joins again. Default: the same as the first time. */
  onRejoin?: (activity: ActivityRecord) => 'send request and record presence' | 'record presence' | 'do nothing'
  /** Status codes that mean "ended". After the end, the user's presence isn't recorded any more. */
  endedStatuses: readonly number[]
  /** Whether to record that the user leaves the page, even if the user never joined. */
  alwaysReportsLeaving?: true
}

const attendanceRules: { [name in ActivityContextName]?: AttendanceRules } = {
  webinar: {
    pathPrefix: 'webcast',
    reportJoin: (ids, { id }) => reportWebinarJoin({ ...ids, id }),
    isWatchedAfter: () => true,
    onRejoin: () => 'record presence',
    endedStatuses: [liveEventStatuses.ended],
  },
  live_class: {
    pathPrefix: 'live_class',
    reportJoin: (ids, { id }) => reportLiveClassJoin({ ...ids, id }),
    isWatchedAfter: (httpStatus) => httpStatus === 200,
    onRejoin: ({ status }) =>
      isMobile || status === liveEventStatuses.live ? 'send request and record presence' : 'do nothing',
    endedStatuses: [liveEventStatuses.ended],
  },
  presential_webinar: {
    pathPrefix: 'webcast',
    reportJoin: reportClassSessionJoin,
    endedStatuses: [liveEventStatuses.ended, classSessionStatuses.webinarHasEnded],
    alwaysReportsLeaving: true,
  },
  presential_live_class: {
    pathPrefix: 'live_class',
    reportJoin: reportClassSessionJoin,
    endedStatuses: [liveEventStatuses.ended],
    alwaysReportsLeaving: true,
  },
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
  const { store } = activityContext.config
  const rules = attendanceRules[activityContext.name]
  if (!rules) return
  const { pathPrefix, endedStatuses } = rules

  /** The activity that the user is attending. */
  let currentActivity: ActivityRecord | undefined
  /** The last activity that the user joined. */
  let lastActivity: ActivityRecord | undefined
  let stopWatchingConnection = () => {}

  const hasEnded = ({ status = 0 }: ActivityRecord) => endedStatuses.includes(status)

  /** Returns the HTTP status, or 0 if there was no response. */
  async function sendJoinRequest(activity: ActivityRecord) {
    try {
      const httpStatus = await rules!.reportJoin(activityContext.ids, activity)
      if (rules!.isWatchedAfter?.(httpStatus)) dispatch(`${store}/SET_ACTIVITY_DATA`, [activity, { user_watch: true }])
      return httpStatus
    } catch (error) {
      logError(error)
      return getErrorResponse(error)?.status ?? 0
    }
  }

  const attendanceRecorder: AttendanceRecorder = {
    reportJoin: async (activity) => (await sendJoinRequest(activity)) === 200,
    async join(activity) {
      currentActivity = lastActivity = activity
      const action = (activity.user_watch && rules.onRejoin?.(activity)) || 'send request and record presence'
      if (action === 'do nothing') return
      if (action === 'send request and record presence') {
        // If the server is busy, retry. Otherwise the user would count as absent.
        const httpStatus = await retryRequestUntilAccepted(
          () => sendJoinRequest(activity),
          () => currentActivity === activity,
        )
        if (httpStatus !== 200) return
      }
      // The user may have left before the response arrived.
      if (currentActivity !== activity || hasEnded(activity)) return
      stopWatchingConnection = realtime.watchConnection((isConnected) =>
        writePresence(pathPrefix, activity.id, isConnected ? 'on' : 'off'),
      )
    },
    leave(activity) {
      stopWatchingConnection()
      stopWatchingConnection = () => {}
      currentActivity = undefined
      if (!hasEnded(activity)) writePresence(pathPrefix, activity.id, 'off')
    },
  }
  provide(attendanceRecorderKey, attendanceRecorder)

  function leavePage() {
    const [first] = getter(`${store}/activities`) as ActivityRecord[]
    const broadcast = first?.hierarchy_order === 1 ? first : undefined
    const activityToLeave = lastActivity ?? (rules!.alwaysReportsLeaving && broadcast)
    if (activityToLeave) attendanceRecorder.leave(activityToLeave)
    // When the player is unmounted, it calls `leave` again. Ignore that second call.
    attendanceRecorder.leave = () => {}
  }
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
