import { useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import type { EventKind } from '@/api/events'
import { activityContexts, getActivityRoute, type CourseOrEventIds } from '@/content/activities/activity_contexts'
import { useActivityNavigation } from '@/content/activities/use_activity_navigation'

/** For each kind of event, its key in `activityContexts`. The key selects the activity pages and the store module. */
export const activityContextNameByEventKind = { webinars: 'webinar', live_classes: 'live_class' } as const

/** The activity pages by session type. A face-to-face class can have sessions in person, live classes and webinars. */
const activityContextBySessionType = {
  presential_event: activityContexts.presential,
  live_class: activityContexts.presential_live_class,
  webcast: activityContexts.presential_webinar,
  reaction: activityContexts.presential_reactions,
}

type EventActivity = Pick<ActivityRecord, 'hierarchy_order' | 'event_id' | 'presential_event_date_type_slug'>

/** Returns a function that opens an activity or evaluation of the event in the URL. */
export function useEventActivityNavigation(kind: EventKind) {
  const route = useRoute()
  const router = useRouter()
  if (kind !== 'presentials') {
    const openActivity = useActivityNavigation(activityContextNameByEventKind[kind])
    return ({ hierarchy_order }: EventActivity) => openActivity(hierarchy_order)
  }
  return async ({ event_id, presential_event_date_type_slug, hierarchy_order }: EventActivity) => {
    const sessionType = presential_event_date_type_slug ?? 'reaction'
    const ids = { ...route.params, ...(event_id !== undefined && { event_id }) } as CourseOrEventIds
    // The server may add session types that this version of the app doesn't know. Ignore them.
    if (Object.hasOwn(activityContextBySessionType, sessionType))
      await router.push(getActivityRoute(activityContextBySessionType[sessionType], ids, hierarchy_order))
  }
}
