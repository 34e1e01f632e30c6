import { computed, reactive, ref, shallowRef } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import {
  type PresentialSessionRecord,
  readClassSessions,
  readEventActivities,
  readEventEvaluations,
  readEventMaterials,
  readFaceToFaceClassMaterial,
  reportEventMaterialDownload,
} from '@/api/event_contents'
import type { EventIds, EventKind, LiveClassRecord, PresentialEventRecord, WebcastRecord } from '@/api/events'
import type { Id, SupportMaterialRecord } from '@/api/records'
import { activityContexts } from '@/content/activities/activity_contexts'
import { buildActivityList } from '@/content/activities/activity_list'
import { isEvaluationForm } from '@/content/activities/activity_rules'
import { type AnyEventRecord, getEventKindConfig } from '@/content/events/event_kinds'
import { dispatch } from '@/core/state'

/** How many activities, evaluations and materials an event has. The sessions of a class count as activities. */
interface ContentCounts {
  activities: number
  evaluations: number
  materials: number
}

/** The numbers that the server sends with the event, before its contents have loaded. Each number may be missing. */
type ExpectedCounts = Record<keyof ContentCounts, number | null | undefined>

function getExpectedCounts(kind: EventKind, event: AnyEventRecord): ExpectedCounts {
  switch (kind) {
    case 'presentials': {
      const faceToFaceClass = event as PresentialEventRecord
      return {
        activities: faceToFaceClass.qty_presential_activities,
        evaluations: faceToFaceClass.qty_presential_evaluations,
        materials: faceToFaceClass.qty_presential_materials,
      }
    }
    // The broadcast of a webinar or live class is an activity, too.
    case 'webinars': {
      const webinar = event as WebcastRecord
      return {
        activities: 1 + (webinar.qty_webcast_tests ?? 0),
        evaluations: webinar.qty_webcast_evaluations,
        materials: webinar.qty_webcast_materials,
      }
    }
    case 'live_classes': {
      const liveClass = event as LiveClassRecord
      return {
        activities: 1 + (liveClass.qty_live_class_tests ?? 0),
        evaluations: liveClass.qty_live_class_evaluations,
        materials: liveClass.qty_live_class_materials,
      }
    }
  }
}

/** Doesn't send the request if the list is empty. If the server hasn't sent the `count`, there may be items. */
const readUnlessEmpty = <T>(count: number | null | undefined, read: () => Promise<T[]>) =>
  count === 0 ? Promise.resolve([]) : read()

/** Loads and stores the activities, evaluations and materials of an event. */
export function useEventContents(kind: EventKind, ids: EventIds, getEvent: () => AnyEventRecord | undefined) {
  const { activityContextName } = getEventKindConfig(kind)
  const { store } = activityContexts[activityContextName]
  // The activity pages of webinars and live classes read their list from the store. Clear it, so that they never show the
  // activities of the previous event.
  if (kind !== 'presentials') dispatch(`${store}/CLEAR_ACTIVITIES`, [])

  /** Only for face-to-face classes. Each session contains its own activities. */
  const sessions = shallowRef<PresentialSessionRecord[]>([])
  /** Only for webinars and live classes. */
  const activities = shallowRef<ActivityRecord[]>([])
  const evaluations = shallowRef<ActivityRecord[]>([])
  const materials = shallowRef<SupportMaterialRecord[]>([])

  const loadedCounts = shallowRef<ContentCounts>()
  /** Until the contents have loaded, these are the numbers that the server has sent with the event. */
  const counts = computed((): ContentCounts => {
    if (loadedCounts.value) return loadedCounts.value
    const event = getEvent()
    const { activities, evaluations, materials } = event ? getExpectedCounts(kind, event) : {}
    return { activities: activities ?? 0, evaluations: evaluations ?? 0, materials: materials ?? 0 }
  })

  const isEmpty = computed(() => !sessions.value.length && !activities.value.length && !evaluations.value.length)
  /** False during a reload, because the old contents stay visible. */
  const isLoading = ref(false)

  /**
   * Loads the contents of the event. If one request fails, everything stays as it is, and the error is thrown.
   * If `isLatest` returns false, the responses are ignored.
   */
  async function load(event: AnyEventRecord, isLatest: () => boolean) {
    isLoading.value = isEmpty.value
    const expectedCounts = getExpectedCounts(kind, event)
    try {
      const [newSessions, newActivities, newEvaluations, newMaterials] = await Promise.all([
        kind === 'presentials' ? readUnlessEmpty(expectedCounts.activities, () => readClassSessions(ids)) : [],
        kind === 'presentials' ? [] : readEventActivities(kind, ids),
        readUnlessEmpty(expectedCounts.evaluations, () => readEventEvaluations(kind, ids)),
        readUnlessEmpty(expectedCounts.materials, () => readEventMaterials(kind, ids)),
      ])
      if (!isLatest()) return
      sessions.value = newSessions
      materials.value = newMaterials
      setActivitiesAndEvaluations(newActivities, newEvaluations)
      loadedCounts.value = {
        activities: newSessions.length + newActivities.length,
        evaluations: newEvaluations.length,
        materials: newMaterials.length,
      }
    } finally {
      if (isLatest()) isLoading.value = false
    }
  }

  function setActivitiesAndEvaluations(newActivities: ActivityRecord[], newEvaluations: ActivityRecord[]) {
    const activityList = buildActivityList(newActivities, newEvaluations, activityContextName)
    activities.value = activityList.filter((activity) => !isEvaluationForm(activity))
    evaluations.value = activityList.filter(isEvaluationForm)
    if (kind === 'presentials') return
    dispatch(`${store}/SET_ACTIVITIES`, [activityList])
    dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [activityList, false])
  }

  /** Props of `MaterialsSection`. */
  const materialLoaders = {
    readWithPages:
      kind === 'presentials' ? (id: Id) => readFaceToFaceClassMaterial({ ...ids, material_id: id }) : undefined,
    countDownload: (id: Id) => reportEventMaterialDownload(kind, { ...ids, material_id: id }),
    async reload() {
      materials.value = await readEventMaterials(kind, ids)
    },
  }

  return reactive({
    sessions,
    activities,
    evaluations,
    materials,
    materialLoaders,
    counts,
    isEmpty,
    isLoading,
    load,
  })
}

export type EventContents = ReturnType<typeof useEventContents>
