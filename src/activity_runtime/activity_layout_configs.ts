import type { ActivityRecord } from '@/api/activities'
import { readCourse, readCourseEvaluations } from '@/api/courses'
import { readClassSession, readEventActivities, readEventEvaluations } from '@/api/event_contents'
import type { Id } from '@/api/records'
import type { ActivityContextName, CourseOrEventIds } from '@/content/activities/activity_contexts'
import { buildActivityList } from '@/content/activities/activity_list'
import { readActivitiesWithProgress } from '@/content/activities/activity_progress'
import { getOnlineSessionActivities } from '@/content/events/class_session_activities'
import type { LiveEventKind } from '@/content/events/use_live_event_status'
import {
  type ActivityComponent,
  activityComponents,
  assessmentComponents,
  externalLinkComponent,
  meetingComponentsByPlatformType,
  webinarPlayerComponents,
} from './activity_components'
import { findBroadcast } from './activity_menu_rules'

/** How `ActivityLayout` loads and displays the activities of a course or event. */
interface ActivityLayoutConfig {
  loadActivities: (ids: CourseOrEventIds) => Promise<ActivityRecord[]>
  getComponent: (activity: ActivityRecord) => ActivityComponent | undefined
  /** The broadcast or meeting of the event. Firestore stores its live status. */
  liveEvent?: { kind: LiveEventKind; getId: (ids: CourseOrEventIds, activities: ActivityRecord[]) => Id | undefined }
}

async function loadCourseActivities(ids: CourseOrEventIds) {
  // `readCourse` only checks the permission: the request fails if the user may not open the course.
  const [activities, evaluations] = await Promise.all([
    readActivitiesWithProgress(ids),
    readCourseEvaluations(ids),
    readCourse(ids),
  ])
  return buildActivityList(activities, evaluations)
}

async function loadEventActivities(kind: LiveEventKind, ids: CourseOrEventIds) {
  const [activities, evaluations] = await Promise.all([readEventActivities(kind, ids), readEventEvaluations(kind, ids)])
  return buildActivityList(activities, evaluations, kind === 'webinars' ? 'webinar' : 'live_class')
}

const loadClassSessionActivities = async (ids: CourseOrEventIds) =>
  getOnlineSessionActivities(await readClassSession(ids))

/** The components for tests, evaluations and the broadcast of a webinar. */
const webinarComponents: Record<string, ActivityComponent | undefined> = {
  ...assessmentComponents,
  ...webinarPlayerComponents,
  external_link: externalLinkComponent,
}

/** In a face-to-face class, the ids of the route belong to the class. So the activity list tells the broadcast's id. */
const getBroadcastId = (_: CourseOrEventIds, activities: ActivityRecord[]) => findBroadcast(activities)?.id

export const activityLayoutConfigs: Record<ActivityContextName, ActivityLayoutConfig> = {
  course: {
    loadActivities: loadCourseActivities,
    getComponent: ({ type_slug }) => activityComponents[type_slug],
  },
  webinar: {
    loadActivities: (ids) => loadEventActivities('webinars', ids),
    getComponent: ({ type_slug }) => webinarComponents[type_slug],
    liveEvent: { kind: 'webinars', getId: ({ id }) => id },
  },
  live_class: {
    loadActivities: (ids) => loadEventActivities('live_classes', ids),
    getComponent({ type_slug, platform_type }) {
      if (assessmentComponents[type_slug]) return assessmentComponents[type_slug]
      // Without a `platform_type`, the meeting service (such as Jitsi) isn't known yet.
      if (!platform_type) return undefined
      return meetingComponentsByPlatformType[platform_type] ?? externalLinkComponent
    },
    liveEvent: { kind: 'live_classes', getId: ({ id }) => id },
  },
  presential: {
    loadActivities: loadClassSessionActivities,
    getComponent: ({ type_slug }) => assessmentComponents[type_slug],
  },
  presential_webinar: {
    loadActivities: loadClassSessionActivities,
    getComponent: ({ type_slug }) => webinarComponents[type_slug],
    liveEvent: { kind: 'webinars', getId: getBroadcastId },
  },
  presential_live_class: {
    loadActivities: loadClassSessionActivities,
    getComponent({ type_slug, platform_type }) {
      if (assessmentComponents[type_slug]) return assessmentComponents[type_slug]
      const meetingComponent = platform_type ? meetingComponentsByPlatformType[platform_type] : undefined
      if (meetingComponent) return meetingComponent
      return type_slug === 'live_class' ? externalLinkComponent : undefined
    },
    liveEvent: { kind: 'live_classes', getId: getBroadcastId },
  },
  presential_reactions: {
    loadActivities: async (ids) => buildActivityList([], await readEventEvaluations('presentials', ids), 'presential'),
    getComponent: ({ type_slug }) => assessmentComponents[type_slug],
  },
}
