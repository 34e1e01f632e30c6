import type { EventCheckInCode, ProgrammeEventRecord } from '@/api/rewards_programme_events'
import type { Id } from '@/api/records'
import { $dateUtil } from '@/core/helpers/dates'

// Rules for the events of the rewards programme. Only users on certain levels of the programme can
// sign up for an event, and only before it starts. While the event takes place, they check in.

/** A user's level in the rewards programme. `null` means that the level is unknown. */
type UserLevelId = Id | null

const hasStarted = ({ start_date }: ProgrammeEventRecord, now: Date) => now > new Date(start_date)

const isOpenForLevel = ({ reward_levels }: ProgrammeEventRecord, userLevelId: UserLevelId) =>
  (reward_levels ?? []).some((levelId) => String(levelId) === String(userLevelId))

/** Whether the user can sign up for the event, or cancel the sign-up. */
export function canChangeSignUp(event: ProgrammeEventRecord, userLevelId: UserLevelId, now: Date) {
  if (hasStarted(event, now) || event.checkin_date) return false
  // If the user's level is unknown, the user may try to sign up. The server then checks the level.
  return userLevelId === null || isOpenForLevel(event, userLevelId)
}

/** Whether to tell the user which level the event requires. */
export function shouldShowRequiredLevel(event: ProgrammeEventRecord, userLevelId: UserLevelId, now: Date) {
  if (hasStarted(event, now)) return false
  // If the user's level is unknown, only the server can check it. It accepts the level when the user signs up.
  const hasRequiredLevel = userLevelId === null ? event.is_subscribed : isOpenForLevel(event, userLevelId)
  return !hasRequiredLevel
}

/** Whether the user can check in to the event now. */
export const canCheckIn = (event: ProgrammeEventRecord, now: Date) =>
  hasStarted(event, now) && now < new Date(event.end_date) && !event.checkin_date

/**
 * Whether an event takes place between two days (YYYY-MM-DD, inclusive). `null` means that there is
 * no limit. The event's days are those in its own time zone.
 */
export function isEventInDateRange(
  { start_date, end_date, timezone }: ProgrammeEventRecord,
  firstDay: string | null,
  lastDay: string | null,
) {
  const getDay = (date: string) => $dateUtil.fDateTimeTimezone(date, timezone).format('YYYY-MM-DD')
  if (firstDay && getDay(start_date) < firstDay) return false
  // It isn't known whether an event without an end date ends in time, so leave it out.
  if (lastDay && (!end_date || getDay(end_date) > lastDay)) return false
  return true
}

/** For example "/zandrel_events_qrcode/event_qrcode_checkin/7/004217/": the event's id and the check-in code. */
const checkInPath = /^\/zandrel_events_qrcode\/event_qrcode_checkin\/([^/]+)\/([^/]+)\/$/

/**
 * Reads the event and the check-in code from the URL in an event's QR code. The host of this URL
 * doesn't matter. Returns `undefined` if it isn't a check-in URL.
 */
export function parseCheckInUrl({ pathname }: URL): EventCheckInCode | undefined {
  const [, event, code] = checkInPath.exec(pathname) ?? []
  if (!event || !code) return undefined
  try {
    return { event: decodeURIComponent(event), code: decodeURIComponent(code) }
  } catch {
    // The path contains an invalid escape sequence, such as "%zz".
    return undefined
  }
}
