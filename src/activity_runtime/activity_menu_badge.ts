import type { ActivityRecord } from '@/api/activities'
import { classSessionStatuses, liveEventStatuses } from '@/api/status_codes'
import type { ActivityContextName } from '@/content/activities/activity_contexts'
import { isActivityDone, isActivityNotYetAvailable, isEvaluationForm } from '@/content/activities/activity_rules'
import { isBroadcast } from '@/content/events/event_broadcast'
import { getActivityTypeMenuIcon } from '@/core/helpers/type_names'
import type { ActivityMenuState } from './activity_menu_rules'

// The badge of an entry in the activity menu: an icon on a coloured circle. The badge shows whether the entry is done,
// locked or blocked. Otherwise it shows the type of the activity.

const statusIcons = {
  done: 'fas fa-check',
  notYetAvailable: 'fas fa-calendar-alt',
  locked: 'fas fa-lock',
  blocked: 'fas fa-ban',
  broadcast: 'fas fa-broadcast-tower',
}

/** The `type_slug`s of broadcasts, by kind of event. */
const broadcastTypes: Partial<Record<ActivityContextName, string[]>> = {
  webinar: ['wowza'],
  live_class: ['wowza', 'opened', 'closed'],
  presential_webinar: ['wowza'],
  presential_live_class: ['wowza', 'live_class', 'live_class_opened', 'live_class_closed'],
}

export function getMenuBadgeColour(
  contextName: ActivityContextName,
  entry: ActivityRecord,
  menuState: ActivityMenuState,
) {
  if (isEntryDone(contextName, entry)) return 'positive'
  // The broadcast of a live class only becomes green if the user has watched it.
  if (contextName !== 'live_class' && isOffAirBroadcast(contextName, entry, menuState)) return 'positive'
  return entry.is_blocked ? 'negative' : 'primary'
}

export function getMenuBadgeIcon(
  contextName: ActivityContextName,
  entry: ActivityRecord,
  menuState: ActivityMenuState,
) {
  return contextName === 'course'
    ? getCourseEntryIcon(entry, menuState.now)
    : getEventEntryIcon(contextName, entry, menuState)
}

function getCourseEntryIcon(entry: ActivityRecord, now: Date) {
  if (isActivityNotYetAvailable(entry, now)) return statusIcons.notYetAvailable
  if (entry.has_requirement && !isEvaluationForm(entry)) return statusIcons.locked
  // Evaluations keep the icon of their type, so `answered` isn't checked here.
  if (entry.user_watch || entry.is_approved || entry.user_play) return statusIcons.done
  if (entry.is_blocked) return statusIcons.blocked
  return getActivityTypeMenuIcon(entry.type_slug)
}

function getEventEntryIcon(contextName: ActivityContextName, entry: ActivityRecord, menuState: ActivityMenuState) {
  if (isOffAirBroadcast(contextName, entry, menuState)) return statusIcons.done
  if (entry.avaliable_in) return statusIcons.notYetAvailable
  if (entry.has_requirement) return statusIcons.locked
  if (isEntryDone(contextName, entry)) return statusIcons.done
  if (entry.is_blocked) return statusIcons.blocked
  if (broadcastTypes[contextName]?.includes(entry.type_slug)) return statusIcons.broadcast
  return getActivityTypeMenuIcon(entry.type_slug)
}

/** Whether the entry is a broadcast that isn't live now. Such a broadcast has a check mark, also before it starts. */
function isOffAirBroadcast(
  contextName: ActivityContextName,
  entry: ActivityRecord,
  { liveStatus, isMobile }: ActivityMenuState,
) {
  if (!isBroadcast(entry)) return false
  switch (contextName) {
    case 'webinar':
      return liveStatus !== liveEventStatuses.live
    case 'live_class':
      return liveStatus !== liveEventStatuses.live && (isMobile || Boolean(entry.user_watch))
    case 'presential_webinar':
      return liveStatus !== liveEventStatuses.live && liveStatus !== classSessionStatuses.webinarIsLive
    case 'presential_live_class':
      return liveStatus !== classSessionStatuses.liveClassIsLive
    default:
      return false
  }
}

function isEntryDone(contextName: ActivityContextName, entry: ActivityRecord) {
  switch (contextName) {
    case 'course':
    case 'webinar':
    case 'live_class':
      return isActivityDone(entry)
    default:
      // In a face-to-face class, the user isn't done after watching the broadcast.
      return Boolean(entry.is_approved || entry.answered)
  }
}
