import type { ActivityRecord } from '@/api/activities'
import { t } from '@/texts'
import { isActivityNotYetAvailable } from '@/content/activities/activity_rules'
import type { EventRegistrationState } from '@/content/events/event_registration'
import type { EventBannerButton } from './event_rules'

// Rules that are the same for several kinds of events.

/** Returns the button of a face-to-face class or live class to register or withdraw, before the start of the class. */
export function getButtonBeforeStart({
  isRegistered,
  isFull,
  isInvitedOnly,
}: EventRegistrationState): EventBannerButton {
  if (isFull && !isRegistered) return { label: 'no_vacancy', color: 'negative' }
  if (isInvitedOnly) return { label: 'registered', color: 'positive' }
  return isRegistered
    ? { label: 'unsubscribe', color: 'secondary', opens: 'registration' }
    : { label: 'subscribe', color: 'primary', opens: 'registration' }
}

export const doneIcon = { name: 'fas fa-badge-check', color: 'positive' }

/** Returns the icon that shows whether a test is done or locked. `activity_menu_badge.ts` has the rules for the menu. */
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
