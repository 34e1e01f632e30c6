import type { ActivityRecord } from '@/api/activities'
import { realtime, serverTimePlaceholder } from '@/core/realtime'
import { logError } from '@/core/reporting/log_error'
import type { AttendanceRules } from './attendance_rules'

/** Stores in Firestore whether the user is online in a broadcast or meeting. After its end, nothing is stored any more. */
export function createPresence({ pathPrefix, endedStatuses }: AttendanceRules) {
  let stopWatchingConnection = () => {}

  const hasEnded = ({ status = 0 }: ActivityRecord) => endedStatuses.includes(status)

  function saveState({ id }: ActivityRecord, state: 'on' | 'off') {
    const fields = { st: state, dt: serverTimePlaceholder, we: id }
    realtime
      .write(async ({ write, add }, userId) => {
        await write(`${pathPrefix}_user_online/${userId}`, fields)
        await add(`${pathPrefix}_user_status/${id}/${userId}`, fields)
      })
      .catch(logError)
  }

  /** Stores "on" now, "off" when the connection is lost, and "on" when it returns. */
  function start(activity: ActivityRecord) {
    if (hasEnded(activity)) return
    stopWatchingConnection = realtime.watchConnection((isConnected) => saveState(activity, isConnected ? 'on' : 'off'))
  }

  function stop(activity: ActivityRecord) {
    stopWatchingConnection()
    stopWatchingConnection = () => {}
    if (!hasEnded(activity)) saveState(activity, 'off')
  }

  return { start, stop }
}
