import type { AxiosError } from 'axios'
import { computed, ref, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import { type CourseIds, type GroupTrainingRecord, readActivities, readCourse, readEvaluations, readMaterials, type SupportMaterialRecord } from '@/api/courses'
import { buildActivityList } from '@/content/activities/build_activity_list'
import { isReaction } from '@/content/activities/rules'
import { useBus } from '@/core/event_bus'
import { notify } from '@/core/notify'
import { logFailure } from '@/core/reporting/log_failure'
import { dispatch } from '@/core/state'
import { useSelectedClient } from '@/session/selected_client'

/** The course of the route with its activities; it also prepares the store's list for the activity frame. */
export function useCoursePage() {
  const route = useRoute()
  const router = useRouter()
  const client = useSelectedClient()

  const course = ref<GroupTrainingRecord>()
  const list = shallowRef<ActivityRecord[]>([])
  const materials = shallowRef<SupportMaterialRecord[]>([])
  const isLoading = ref(false)
  const isLoadingItems = ref(false)
  const hasFailed = ref(false)
  const asksForReview = ref(false)

  const itemIds = () => ({ ...route.params }) as CourseIds
  let asked = 0
  /** Whether nothing newer was asked for meanwhile, nor another page opened. */
  const begin = () => {
    const call = ++asked
    return () => call === asked
  }

  async function load({ quietly = false } = {}) {
    const isCurrent = begin()
    const ids = itemIds()
    isLoading.value = !quietly
    hasFailed.value = false
    try {
      const record = await readCourse(ids)
      if (!isCurrent()) return
      course.value = record
      asksForReview.value = !record.starred && record.group_training_user_result_status === 1 && Boolean(client.value?.use_comments_group_training)
      isLoading.value = false
      await loadItems(ids, record, isCurrent)
    } catch (error) {
      if (!isCurrent()) return
      logFailure(error)
      isLoading.value = false
      hasFailed.value = !course.value
      if ((error as AxiosError).response?.status === 404) {
        notify('negative', 'not_allowed_or_page_not_found')
        await router.push({ name: 'courses' })
      } else if (course.value && !quietly) notify('negative', 'error_loading_data')
    }
  }

  /** A list whose counter says that it is empty isn't asked for. */
  async function loadItems(ids: CourseIds, record: GroupTrainingRecord, isCurrent: () => boolean) {
    isLoadingItems.value = list.value.length === 0
    try {
      const [activities, evaluations, files] = await Promise.all([
        record.qty_group_training_activities > 0 ? readActivities(ids) : [],
        record.qty_group_training_evaluations > 0 ? readEvaluations(ids) : [],
        record.qty_group_training_materials > 0 ? readMaterials(ids) : [],
      ])
      if (!isCurrent()) return
      materials.value = files
      list.value = buildActivityList(activities, evaluations)
      dispatch('activities/SET_ACTIVITIES', [list.value])
      dispatch('activities/SET_ACTIVITIES_MENU_LOADING', [list.value, false])
    } finally {
      if (isCurrent()) isLoadingItems.value = false
    }
  }

  /** After a download the cards show the new count. */
  async function reloadMaterials() {
    const { id, id_trail } = route.params
    const files = await readMaterials(itemIds())
    if (route.params.id === id && route.params.id_trail === id_trail) materials.value = files
  }

  function startAfresh() {
    dispatch('activities/CLEAR_ACTIVITIES', [])
    course.value = undefined
    list.value = []
    materials.value = []
    void load()
  }

  // Search and notifications open another course from here. Leaving the page changes the parameters too.
  watch(() => [route.params.id, route.params.id_trail], () => {
    if (route.name === 'course' || route.name === 'trail_course') startAfresh()
    else begin()
  })
  // The last report of a video that was left at its end may arrive while this page is shown.
  useBus('getActivities', () => void load({ quietly: true }))
  startAfresh()

  return {
    course, isLoading, isLoadingItems, hasFailed, asksForReview, load, materials, reloadMaterials,
    activities: computed(() => list.value.filter((entry) => !isReaction(entry))),
    reactions: computed(() => list.value.filter(isReaction)),
  }
}
