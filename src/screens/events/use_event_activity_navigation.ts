import { useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import type { EventKind } from '@/api/events'
import { activityContexts, getActivityRoute, type CourseOrEventIds } from '@/content/activities/activity_contexts'
import { useActivityNavigation } from '@/content/activities/use_activity_navigation'
import { getEventKindConfig } from '@/content/events/event_kinds'

/** The fields of an activity or evaluation that determine its route. */
type EventActivity = Pick<ActivityRecord, 'hierarchy_order' | 'event_id' | 'presential_event_date_type_slug'>

/** Returns a function that opens an activity or evaluation of the event in the URL. */
export function useEventActivityNavigation(kind: EventKind) {
  if (kind === 'presentials') return useClassActivityNavigation()
  const openActivity = useActivityNavigation(getEventKindConfig(kind).activityContextName)
  return ({ hierarchy_order }: EventActivity) => openActivity(hierarchy_order)
}

function useClassActivityNavigation() {
  const route = useRoute()
  const router = useRouter()

  return async (activity: EventActivity) => {
    const context = getClassActivityContext(activity)
    if (!context) return
    const ids = { ...route.params } as CourseOrEventIds
    // Evaluations have no session.
    if (activity.event_id !== undefined) ids.event_id = activity.event_id
    await router.push(getActivityRoute(context, ids, activity.hierarchy_order))
  }
}

/** Returns the activity pages for an activity of a face-to-face class. They depend on how the session is held. */
function getClassActivityContext({ presential_event_date_type_slug: sessionType }: EventActivity) {
  // Evaluations belong to the class, not to a session.
  if (!sessionType) return activityContexts.presential_reactions
  switch (sessionType) {
    case 'presential_event':
      return activityContexts.presential
    case 'live_class':
      return activityContexts.presential_live_class
    case 'webcast':
      return activityContexts.presential_webinar
    default:
      // The server may add types of sessions that this version of the app doesn't know.
      return undefined
  }
}
