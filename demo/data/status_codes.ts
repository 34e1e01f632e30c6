import type * as statusCodes from '@/api/status_codes'

// The API's status codes, with the same names as in the client. The demo server may only import types from the client.
// The types make sure that both files contain the same values.

/** `status` of a webinar or live class. */
export const liveEventStatuses: typeof statusCodes.liveEventStatuses = { live: 1, scheduled: 2, ended: 4 }

/** `status` of a live class or webinar that is a session of a face-to-face class. */
export const classSessionStatuses: typeof statusCodes.classSessionStatuses = {
  liveClassIsLive: 5,
  webinarIsLive: 6,
  webinarHasEnded: 8,
}

type ClassStatus = 'scheduled' | 'inProgress' | 'intermission' | 'rejected' | 'finished'
/** `status` of a face-to-face class. */
export const classStatuses: Pick<typeof statusCodes.classStatuses, ClassStatus> = {
  scheduled: 2,
  inProgress: 3,
  intermission: 4,
  rejected: 6,
  finished: 8,
}

/** The user's result in a course or event. */
export const resultStatuses: typeof statusCodes.resultStatuses = { passed: 1, failed: 2 }
