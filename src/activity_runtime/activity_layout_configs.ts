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

/** How `ActivityLayout` loads and displays the activities of a course or event. */
interface ActivityLayoutConfig {
  loadActivities: (ids: CourseOrEventIds) => Promise<ActivityRecord[]>
  getComponent: (activity: ActivityRecord) => ActivityComponent | undefined
  /** The broadcast or meeting of the event. Firestore stores its live status. */
  liveEvent?: { kind: LiveEventKind; getId: (ids: CourseOrEventIds, activities: ActivityRecord[]) => Id | undefined }
}

const getComponentByType =
  (components: Record<string, ActivityComponent | undefined>) =>
  ({ type_slug }: ActivityRecord) =>
    components[type_slug]

const getIdFromRoute = ({ id }: CourseOrEventIds) => id
/** Returns the id of the broadcast in a face-to-face class. The broadcast is always the first activity. */
const getIdFromFirstActivity = (_: CourseOrEventIds, [first]: ActivityRecord[]) =>
  first?.hierarchy_order === 1 ? first.id : undefined

const createEventLoader =
  (kind: LiveEventKind, itemType: 'webinar' | 'live_class') => async (ids: CourseOrEventIds) => {
    const [activities, evaluations] = await Promise.all([
      readEventActivities(kind, ids),
      readEventEvaluations(kind, ids),
    ])
    return buildActivityList(activities, evaluations, itemType)
  }

const loadClassSession = async (ids: CourseOrEventIds) => getOnlineSessionActivities(await readClassSession(ids))

export const activityLayoutConfigs: Record<ActivityContextName, ActivityLayoutConfig> = {
  course: {
    async loadActivities(ids) {
      // `readCourse` only checks the permission: the request fails if the user may not open the course.
      const [activities, evaluations] = await Promise.all([
        readActivitiesWithProgress(ids),
        readCourseEvaluations(ids),
        readCourse(ids),
      ])
      return buildActivityList(activities, evaluations)
    },
    getComponent: getComponentByType(activityComponents),
  },
  webinar: {
    loadActivities: createEventLoader('webinars', 'webinar'),
    getComponent: getComponentByType({
      ...assessmentComponents,
      ...webinarPlayerComponents,
      external_link: externalLinkComponent,
    }),
    liveEvent: { kind: 'webinars', getId: getIdFromRoute },
  },
  live_class: {
    loadActivities: createEventLoader('live_classes', 'live_class'),
    getComponent({ type_slug, platform_type }) {
      if (assessmentComponents[type_slug]) return assessmentComponents[type_slug]
      // Without a `platform_type`, the meeting service (such as Jitsi) isn't known yet.
      return platform_type ? (meetingComponentsByPlatformType[platform_type] ?? externalLinkComponent) : undefined
    },
    liveEvent: { kind: 'live_classes', getId: getIdFromRoute },
  },
  presential: { loadActivities: loadClassSession, getComponent: getComponentByType(assessmentComponents) },
  presential_webinar: {
    loadActivities: loadClassSession,
    getComponent: getComponentByType({
      ...assessmentComponents,
      ...webinarPlayerComponents,
      external_link: externalLinkComponent,
    }),
    liveEvent: { kind: 'webinars', getId: getIdFromFirstActivity },
  },
  presential_live_class: {
    loadActivities: loadClassSession,
    getComponent: ({ type_slug, platform_type }) =>
      assessmentComponents[type_slug] ??
      meetingComponentsByPlatformType[platform_type ?? 0] ??
      (type_slug === 'live_class' ? externalLinkComponent : undefined),
    liveEvent: { kind: 'live_classes', getId: getIdFromFirstActivity },
  },
  presential_reactions: {
    loadActivities: async (ids) => buildActivityList([], await readEventEvaluations('presentials', ids), 'presential'),
    getComponent: getComponentByType(assessmentComponents),
  },
}
