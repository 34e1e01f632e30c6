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
import type { AnyEventRecord } from '@/content/events/event_kinds'
import { dispatch } from '@/core/state'
import { activityContextNameByEventKind } from './use_event_activity_navigation'

/** How many activities, evaluations and materials an event has. The sessions of a class count as activities. */
interface ContentCounts {
  activities: number
  evaluations: number
  materials: number
}

function getContentCounts(kind: EventKind, event: AnyEventRecord): ContentCounts {
  switch (kind) {
    case 'presentials': {
      const { qty_presential_activities, qty_presential_evaluations, qty_presential_materials } =
        event as PresentialEventRecord
      return {
        activities: qty_presential_activities,
        evaluations: qty_presential_evaluations,
        materials: qty_presential_materials,
      }
    }
    case 'webinars': {
      const { qty_webcast_tests, qty_webcast_evaluations, qty_webcast_materials } = event as WebcastRecord
      // The broadcast is an activity, too.
      const activities = 1 + (qty_webcast_tests ?? 0)
      return { activities, evaluations: qty_webcast_evaluations, materials: qty_webcast_materials }
    }
    case 'live_classes': {
      const { qty_live_class_tests, qty_live_class_evaluations, qty_live_class_materials } = event as LiveClassRecord
      const activities = 1 + (qty_live_class_tests ?? 0)
      return { activities, evaluations: qty_live_class_evaluations, materials: qty_live_class_materials }
    }
  }
}

/** Doesn't send the request if the list is empty. `count` may be missing in the server's response. */
const readUnlessEmpty = <T>(count: number | null | undefined, read: () => Promise<T[]>) =>
  count === 0 ? Promise.resolve([]) : read()

/** Loads and stores the activities, evaluations and materials of an event. */
export function useEventContents(kind: EventKind, ids: EventIds, getEvent: () => AnyEventRecord | undefined) {
  /** Only for face-to-face classes. Each session contains its own activities. */
  const sessions = shallowRef<PresentialSessionRecord[]>([])
  /** Only for webinars and live classes. */
  const activities = shallowRef<ActivityRecord[]>([])
  const evaluations = shallowRef<ActivityRecord[]>([])
  const materials = shallowRef<SupportMaterialRecord[]>([])

  const loadedCounts = shallowRef<ContentCounts>()
  const counts = computed((): ContentCounts => {
    const event = getEvent()
    if (loadedCounts.value) return loadedCounts.value
    return event ? getContentCounts(kind, event) : { activities: 0, evaluations: 0, materials: 0 }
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
    try {
      await loadAll(event, isLatest)
    } finally {
      if (isLatest()) isLoading.value = false
    }
  }

  async function loadAll(event: AnyEventRecord, isLatest: () => boolean) {
    const expected = getContentCounts(kind, event)
    const [newSessions, newActivities, newEvaluations, newMaterials] = await Promise.all([
      kind === 'presentials' ? readUnlessEmpty(expected.activities, () => readClassSessions(ids)) : [],
      kind === 'presentials' ? [] : readEventActivities(kind, ids),
      readUnlessEmpty(expected.evaluations, () => readEventEvaluations(kind, ids)),
      readUnlessEmpty(expected.materials, () => readEventMaterials(kind, ids)),
    ])
    if (!isLatest()) return
    sessions.value = newSessions
    materials.value = newMaterials
    loadedCounts.value = {
      activities: newSessions.length + newActivities.length,
      evaluations: newEvaluations.length,
      materials: newMaterials.length,
    }

    const contextName = kind === 'presentials' ? 'presential' : activityContextNameByEventKind[kind]
    const activitiesAndEvaluations = buildActivityList(newActivities, newEvaluations, contextName)
    activities.value = activitiesAndEvaluations.filter((activity) => !isEvaluationForm(activity))
    evaluations.value = activitiesAndEvaluations.filter(isEvaluationForm)
    if (kind === 'presentials') return
    // The activity pages read this list from the store.
    const { store } = activityContexts[contextName]
    dispatch(`${store}/SET_ACTIVITIES`, [activitiesAndEvaluations])
    dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [activitiesAndEvaluations, false])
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
