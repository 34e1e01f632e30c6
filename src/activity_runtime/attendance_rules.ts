import type { ActivityRecord } from '@/api/activities'
import { reportClassSessionJoin, reportLiveClassJoin, reportWebinarJoin } from '@/api/live_sessions'
import { classSessionStatuses, liveEventStatuses } from '@/api/status_codes'
import type { ActivityContextName, CourseOrEventIds } from '@/content/activities/activity_contexts'
import { isMobile } from '@/core/platform'

/** How the attendance in a broadcast or meeting is recorded. */
export interface AttendanceRules {
  /** First part of the paths in Firestore. */
  pathPrefix: 'webcast' | 'live_class'
  /** Tells the server that the user has joined. Returns the HTTP status. */
  sendJoinRequest: (ids: CourseOrEventIds, activity: ActivityRecord) => Promise<number>
  /** Whether the activity counts as watched after a response with this HTTP status. */
  isWatchedAfter?: (httpStatus: number) => boolean
  /** Status codes that mean "ended". After the end, the user's presence isn't recorded any more. */
  endedStatuses: readonly number[]
  /** Whether to record that the user leaves the page, even if the user never joined. */
  alwaysRecordsLeaving?: true

  // If the user has already watched the activity and joins again:
  /** Whether to record nothing. */
  ignoresRejoining?: (activity: ActivityRecord) => boolean
  /** Whether to record the presence in Firestore, but send no request. */
  skipsRequestWhenRejoining?: true
}

/** Only events with a broadcast or meeting have rules. */
export const attendanceRules: { [name in ActivityContextName]?: AttendanceRules } = {
  webinar: {
    pathPrefix: 'webcast',
    sendJoinRequest: (ids, { id }) => reportWebinarJoin({ ...ids, id }),
    isWatchedAfter: () => true,
    endedStatuses: [liveEventStatuses.ended],
    skipsRequestWhenRejoining: true,
  },
  live_class: {
    pathPrefix: 'live_class',
    sendJoinRequest: (ids, { id }) => reportLiveClassJoin({ ...ids, id }),
    isWatchedAfter: (httpStatus) => httpStatus === 200,
    endedStatuses: [liveEventStatuses.ended],
    ignoresRejoining: ({ status }) => !isMobile && status !== liveEventStatuses.live,
  },
  presential_webinar: {
    pathPrefix: 'webcast',
    sendJoinRequest: reportClassSessionJoin,
    endedStatuses: [liveEventStatuses.ended, classSessionStatuses.webinarHasEnded],
    alwaysRecordsLeaving: true,
  },
  presential_live_class: {
    pathPrefix: 'live_class',
    sendJoinRequest: reportClassSessionJoin,
    endedStatuses: [liveEventStatuses.ended],
    alwaysRecordsLeaving: true,
  },
}
