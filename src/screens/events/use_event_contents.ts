import { computed, reactive, ref, shallowRef } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import {
  type PresentialSessionRecord,
  readEventMaterials,
  readFaceToFaceClassMaterial,
  reportEventMaterialDownload,
} from '@/api/event_contents'
import type { EventIds, EventKind } from '@/api/events'
import type { Id, SupportMaterialRecord } from '@/api/records'
import { activityContexts } from '@/content/activities/activity_contexts'
import { buildActivityList } from '@/content/activities/activity_list'
import { isEvaluationForm } from '@/content/activities/activity_rules'
import { type AnyEventRecord, getEventKindConfig } from '@/content/events/event_kinds'
import { dispatch } from '@/core/state'
import { type ContentCounts, getExpectedCounts, type LoadedContents, readEventContents } from './read_event_contents'

/** Loads and stores the activities, evaluations and materials of an event. */
export function useEventContents(kind: EventKind, ids: EventIds, getEvent: () => AnyEventRecord | undefined) {
  const { activityContextName } = getEventKindConfig(kind)
  /**
   * The store module from which the activity pages of a webinar or live class read their list. The activity pages of a
   * face-to-face class load their own list.
   */
  const storeModule = kind === 'presentials' ? undefined : activityContexts[activityContextName].store
  // The activity pages must never show the activities of the previous event.
  if (storeModule) dispatch(`${storeModule}/CLEAR_ACTIVITIES`, [])

  /** Only for face-to-face classes. Each session contains its own activities. */
  const sessions = shallowRef<PresentialSessionRecord[]>([])
  /** Only for webinars and live classes. */
  const activities = shallowRef<ActivityRecord[]>([])
  const evaluations = shallowRef<ActivityRecord[]>([])
  const materials = shallowRef<SupportMaterialRecord[]>([])
  const isEmpty = computed(() => [sessions, activities, evaluations, materials].every(({ value }) => !value.length))
  /** False during a reload, because the old contents stay visible. */
  const isLoading = ref(false)

  const loadedCounts = shallowRef<ContentCounts>()
  /** Until the contents have loaded, these are the numbers that the server has sent with the event. */
  const counts = computed((): ContentCounts => {
    if (loadedCounts.value) return loadedCounts.value
    const event = getEvent()
    const { activities, evaluations, materials } = event ? getExpectedCounts(kind, event) : {}
    return { activities: activities ?? 0, evaluations: evaluations ?? 0, materials: materials ?? 0 }
  })

  /**
   * Loads the contents of the event. If one request fails, everything stays as it is, and the error is thrown.
   * If `isLatest` returns false, the responses are ignored.
   */
  async function load(event: AnyEventRecord, isLatest: () => boolean) {
    isLoading.value = isEmpty.value
    try {
      const contents = await readEventContents(kind, ids, event)
      if (isLatest()) show(contents)
    } finally {
      if (isLatest()) isLoading.value = false
    }
  }

  function show(contents: LoadedContents) {
    const activityList = buildActivityList(contents.activities, contents.evaluations, activityContextName)
    sessions.value = contents.sessions
    activities.value = activityList.filter((activity) => !isEvaluationForm(activity))
    evaluations.value = activityList.filter(isEvaluationForm)
    materials.value = contents.materials
    loadedCounts.value = {
      activities: contents.sessions.length + contents.activities.length,
      evaluations: contents.evaluations.length,
      materials: contents.materials.length,
    }
    if (storeModule) {
      dispatch(`${storeModule}/SET_ACTIVITIES`, [activityList])
      dispatch(`${storeModule}/SET_ACTIVITIES_MENU_LOADING`, [activityList, false])
    }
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
