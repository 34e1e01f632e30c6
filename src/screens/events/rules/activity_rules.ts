import type { ActivityRecord } from '@/api/activities'
import { t } from '@/texts'
import { isActivityNotYetAvailable } from '@/content/activities/activity_rules'

// Rules for activities that are the same for all kinds of events.

/** The first activity is the event itself: the broadcast or meeting. All others are tests. */
export const isBroadcast = ({ hierarchy_order }: ActivityRecord) => hierarchy_order === 1

/** Negative for a date in the past. `NaN` without a date, so all comparisons with the result are false. */
export const getMinutesUntil = (date: string | undefined, now: Date) =>
  (Date.parse(date ?? '') - now.getTime()) / 60_000

export const doneIcon = { name: 'fas fa-badge-check', color: 'positive' }

/** Returns the icon that shows whether a test is done or locked. */
export function getTestStatusIcon(test: ActivityRecord, now: Date) {
  if (test.user_watch || test.date_approved) return doneIcon
  if (test.is_blocked) return { name: 'fas fa-ban', color: 'negative' }
  if (isActivityNotYetAvailable(test, now)) return { name: 'fas fa-calendar-alt', color: 'grey-6' }
  if (test.has_requirement && test.parent_title) return { name: 'fas fa-lock', color: 'grey-6' }
  return undefined
}

/** Returns the text for an activity that opens later, or after another activity. */
export function getLockReason(activity: ActivityRecord, now: Date, formatDate: (date: string) => string) {
  if (isActivityNotYetAvailable(activity, now)) return `${t('available_in')}: ${formatDate(activity.avaliable_in!)}`
  if (activity.has_requirement && activity.parent_title) return `${t('requirement')}: ${activity.parent_title}`
  return undefined
}
