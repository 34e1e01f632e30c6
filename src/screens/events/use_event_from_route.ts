import { computed, onBeforeUnmount, ref, shallowRef } from 'vue'
import { type RouteLocationRaw, useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import {
  reportEventMaterialDownload,
  type PresentialSessionRecord,
  readFaceToFaceClassMaterial,
  readEventActivities,
  readEventCertificate,
  readEventEvaluations,
  readEventMaterials,
  readClassSessions,
} from '@/api/event_contents'
import {
  type EventIds,
  type EventKind,
  type LiveClassRecord,
  type PresentialEventRecord,
  readEvent,
  type WebcastRecord,
} from '@/api/events'
import type { Id, SupportMaterialRecord } from '@/api/records'
import { activityContexts } from '@/content/activities/activity_contexts'
import { buildActivityList } from '@/content/activities/activity_list'
import { isEvaluationForm } from '@/content/activities/activity_rules'
import { updateEventIfNewer } from '@/content/events/change_event_registration'
import { type AnyEventRecord, getEventKindConfig } from '@/content/events/event_kinds'
import { useSyncLiveEventStatusToVuex, useReloadOnEventStatusChange } from '@/content/events/use_live_event_status'
import { retryRequestUntilAccepted } from '@/shared/retry_request'
import { getErrorResponse } from '@/core/http'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { dispatch } from '@/core/state'
import { activityContextNameByEventKind } from './use_event_activity_navigation'
import { useReloadAtTimes } from './use_reload_at_times'

/**
 * Returns how many activities, evaluations and materials an event has. The broadcast of a webinar
 * or live class counts as an activity.
 */
const getContentCounts = {
  presentials: (event: AnyEventRecord) => {
    const { qty_presential_activities, qty_presential_evaluations, qty_presential_materials } =
      event as PresentialEventRecord
    return {
      activities: qty_presential_activities,
      evaluations: qty_presential_evaluations,
      materials: qty_presential_materials,
    }
  },
  webinars: (event: AnyEventRecord) => {
    const { qty_webcast_tests, qty_webcast_evaluations, qty_webcast_materials } = event as WebcastRecord
    return {
      activities: (qty_webcast_tests ?? 0) + 1,
      evaluations: qty_webcast_evaluations,
      materials: qty_webcast_materials,
    }
  },
  live_classes: (event: AnyEventRecord) => {
    const { qty_live_class_tests, qty_live_class_evaluations, qty_live_class_materials } = event as LiveClassRecord
    return {
      activities: (qty_live_class_tests ?? 0) + 1,
      evaluations: qty_live_class_evaluations,
      materials: qty_live_class_materials,
    }
  },
}

const noContents = { activities: 0, evaluations: 0, materials: 0 }

interface EventLoadingOptions {
  /** Whether to reload the event when its broadcast opens, ten minutes before the start. */
  reloadsBeforeStart: boolean
  /**
   * Called when the event has loaded, before its activities, evaluations and materials. Not called
   * after background reloads.
   */
  onEventLoaded?: (event: AnyEventRecord) => void
}

/** Loads the event in the URL and its contents. The page is remounted for each event, so the ids never change. */
export function useEventFromRoute(kind: EventKind, { reloadsBeforeStart, onEventLoaded }: EventLoadingOptions) {
  const route = useRoute()
  const router = useRouter()
  const ids = { ...route.params } as EventIds

  const event = ref<AnyEventRecord>()
  /** The sessions of a face-to-face class. */
  const sessions = shallowRef<PresentialSessionRecord[]>([])
  /** The event's activities, followed by its evaluations. */
  const activityList = shallowRef<ActivityRecord[]>([])
  const materials = shallowRef<SupportMaterialRecord[]>([])
  const isLoading = ref(false)
  const isLoadingContents = ref(false)
  const hasNoContents = () => !activityList.value.length && !sessions.value.length
  /** Whether the event or its contents failed to load, and there are no previously loaded contents to show. */
  const hasFailed = ref(false)
  const loadedCounts = shallowRef<typeof noContents>()
  const contentCounts = computed(
    () => loadedCounts.value ?? (event.value ? getContentCounts[kind](event.value) : noContents),
  )

  let lastRequest = 0
  // After unmounting, ignore all responses, even to requests that start later. `NaN` never equals a request number.
  onBeforeUnmount(() => {
    lastRequest = NaN
  })

  const getFallbackRoute = (): RouteLocationRaw =>
    kind === 'presentials' && ids.id_catalog
      ? { name: 'presentials_catalogs', params: { id_trail: ids.id_trail, id: ids.id_catalog } }
      : { name: kind }

  /**
   * Loads the event's activities, evaluations and materials. The page and the store are only
   * updated if all requests succeed.
   */
  async function loadContents(isLatest: () => boolean) {
    const expectedCounts = getContentCounts[kind](event.value!)
    // Empty lists aren't requested. If the server hasn't sent the number of items, the list is requested.
    const isEmpty = (name: keyof typeof expectedCounts) => (expectedCounts[name] ?? 1) < 1
    const [sessionsOrActivities, evaluations, loadedMaterials] = await Promise.all([
      isEmpty('activities') ? [] : kind === 'presentials' ? readClassSessions(ids) : readEventActivities(kind, ids),
      isEmpty('evaluations') ? [] : readEventEvaluations(kind, ids),
      isEmpty('materials') ? [] : readEventMaterials(kind, ids),
    ])
    if (!isLatest()) return
    loadedCounts.value = {
      activities: sessionsOrActivities.length,
      evaluations: evaluations.length,
      materials: loadedMaterials.length,
    }
    materials.value = loadedMaterials
    if (kind === 'presentials') {
      sessions.value = sessionsOrActivities as PresentialSessionRecord[]
      activityList.value = buildActivityList([], evaluations, 'presential')
      return
    }
    const context = activityContextNameByEventKind[kind]
    const { store } = activityContexts[context]
    activityList.value = buildActivityList(sessionsOrActivities as ActivityRecord[], evaluations, context)
    // The activity pages read the activities from the store.
    dispatch(`${store}/SET_ACTIVITIES`, [activityList.value])
    dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [activityList.value, false])
  }

  /**
   * Loads the event and then its contents. Returns the HTTP status.
   * A background reload doesn't call `onEventLoaded`. If only the contents fail to load, a
   * background reload shows no error.
   */
  async function load({ isBackgroundReload = false } = {}) {
    const request = ++lastRequest
    // If a newer request has started or the user has left the page, the response is ignored.
    const isLatest = () => request === lastRequest
    isLoading.value = !event.value
    hasFailed.value = false
    try {
      const requestedAt = performance.now()
      const record = await readEvent(kind, ids)
      if (!isLatest()) return 200
      // Update the existing event instead of replacing it, because a running registration request
      // changes this object, too. If the user has registered since this request was sent, the
      // response is stale. So load the event again.
      if (!event.value) event.value = record
      else if (!updateEventIfNewer(event.value, record, requestedAt)) return await load({ isBackgroundReload })
      if (!isBackgroundReload) onEventLoaded?.(event.value)
    } catch (error) {
      logError(error)
      if (!isLatest()) return 200
      hasFailed.value = hasNoContents()
      isLoading.value = false
      const status = getErrorResponse(error)?.status ?? 0
      if (status === 404) {
        notify('negative', 'not_allowed_or_page_not_found')
        await router.replace(getFallbackRoute())
      }
      return status
    }
    isLoading.value = false
    isLoadingContents.value = hasNoContents()
    let status = 200
    try {
      await loadContents(isLatest)
    } catch (error) {
      logError(error)
      if (isLatest()) {
        status = getErrorResponse(error)?.status ?? 0
        hasFailed.value = isLoadingContents.value
        if (kind !== 'presentials' && !isBackgroundReload) notify('negative', 'error_loading_data')
      }
    }
    if (isLatest()) isLoadingContents.value = false
    return status
  }

  const toMaterialIds = (material_id: Id) => ({ ...ids, material_id })
  const materialSource = {
    read: kind === 'presentials' ? (id: Id) => readFaceToFaceClassMaterial(toMaterialIds(id)) : undefined,
    countDownload: (id: Id) => reportEventMaterialDownload(kind, toMaterialIds(id)),
    async reload() {
      materials.value = await readEventMaterials(kind, ids)
    },
  }

  if (kind === 'presentials') {
    // When a session of the class starts or ends, the user can open other activities, so reload the class.
    const getSessionTimes = () =>
      sessions.value.flatMap(({ hr_start, hr_end }) => [Date.parse(hr_start), Date.parse(hr_end)])
    const isMounted = () => !Number.isNaN(lastRequest)
    useReloadAtTimes(getSessionTimes, () =>
      retryRequestUntilAccepted(() => load({ isBackgroundReload: true }), isMounted),
    )
  } else {
    // Clear the store, so that the activity pages never show the previous event's activities.
    dispatch(`${activityContexts[activityContextNameByEventKind[kind]].store}/CLEAR_ACTIVITIES`, [])
    useSyncLiveEventStatusToVuex(kind, () => ids.id)
    useReloadOnEventStatusChange(
      kind,
      () => event.value,
      () => load({ isBackgroundReload: true }),
    )
    // The broadcast opens ten minutes before the start.
    const getOpeningTimes = () =>
      event.value
        ? getEventKindConfig(kind)
            .dates(event.value)
            .map((start) => Date.parse(start) - 10 * 60_000)
        : []
    if (reloadsBeforeStart) useReloadAtTimes(getOpeningTimes, load)
  }
  void load()

  return {
    ids,
    event,
    contentCounts,
    sessions,
    isLoading,
    isLoadingContents,
    hasFailed,
    load,
    materials,
    materialSource,
    activities: computed(() => activityList.value.filter((activity) => !isEvaluationForm(activity))),
    evaluations: computed(() => activityList.value.filter(isEvaluationForm)),
    loadCertificate: () => readEventCertificate(kind, ids),
  }
}
