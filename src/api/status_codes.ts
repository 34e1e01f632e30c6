// The server's status codes. Equal numbers mean different things: 4 is the end of a webinar, but a
// break in a face-to-face class.

/** `status` of a webinar, of a live class and of their broadcast. Also their live status in the realtime database. */
export const liveEventStatuses = { live: 1, scheduled: 2, ended: 4 } as const

/** More values of `status`, for the live classes and webinars that are sessions of a face-to-face class. */
export const classSessionStatuses = { liveClassIsLive: 5, webinarIsLive: 6, webinarHasEnded: 8 } as const

/** `status` of a face-to-face class. */
export const classStatuses = {
  preScheduled: 1,
  scheduled: 2,
  inProgress: 3,
  intermission: 4,
  awaitingResults: 5,
  rejected: 6,
  cancelled: 7,
  finished: 8,
  template: 9,
} as const

/** The user's result in a course or event: all fields that end with `_user_result_status`, and `user_approved`. */
export const resultStatuses = { passed: 1, failed: 2 } as const

/** `status` of an attempt at a test. A failed test can also block the user in the course, or restart the course. */
export const testResultStatuses = { passed: 1, failed: 2, blocked: 3, courseRestarted: 4 } as const

/** `webcast_type` of a webinar on an external page. The app treats all other types alike. */
export const externalWebcastType = 4

/** `status` of a campaign of the rewards programme. The app doesn't list campaigns with another status. */
export const campaignStatuses = { active: 1, previous: 4 } as const

/** `status` of the rewards programme's events that users may see. The app hides events with another status. */
export const visibleProgrammeEventStatus = 1

/** `progress_audio_listen_status` of a podcast episode that the user has played to the end. */
export const finishedEpisodeStatus = 2

/** `platform_type` of a live class: a Jitsi room, or a meeting service that creates a URL for each user. */
export const meetingPlatformTypes = { jitsi: 1, personalUrl: 5 } as const
