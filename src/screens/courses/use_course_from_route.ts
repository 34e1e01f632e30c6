import { computed, onBeforeUnmount, ref, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import {
  reportCourseMaterialDownload,
  type CourseIds,
  type GroupTrainingRecord,
  readCourse,
  readCourseEvaluations,
  readCourseMaterial,
  readCourseMaterials,
} from '@/api/courses'
import type { Id, SupportMaterialRecord } from '@/api/records'
import { resultStatuses } from '@/api/status_codes'
import { buildActivityList } from '@/content/activities/activity_list'
import { readActivitiesWithProgress } from '@/content/activities/activity_progress'
import { isEvaluationForm } from '@/content/activities/activity_rules'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { notify } from '@/core/notify'
import { isMobile } from '@/core/platform'
import { logError } from '@/core/reporting/log_error'
import { dispatch } from '@/core/state'
import { useSelectedCompany } from '@/session/selected_company'
import { hasUnsavedText } from '@/shared/use_unsaved_text_guard'

/** Loads the activities, evaluations and materials. Lists that are empty, according to the course, aren't requested. */
async function readCourseContents(ids: CourseIds, course: GroupTrainingRecord) {
  // If the server hasn't sent the number of items, there may be some.
  const mayHaveItems = (itemCount: number | null | undefined) => (itemCount ?? 1) > 0
  const [activities, evaluations, materials] = await Promise.all([
    mayHaveItems(course.qty_group_training_activities) ? readActivitiesWithProgress(ids) : [],
    mayHaveItems(course.qty_group_training_evaluations) ? readCourseEvaluations(ids) : [],
    mayHaveItems(course.qty_group_training_materials) ? readCourseMaterials(ids) : [],
  ])
  return { activities, evaluations, materials }
}
type CourseContents = Awaited<ReturnType<typeof readCourseContents>>

/**
 * Loads the course in the URL and its contents. Also writes the activities to the store, where the
 * activity pages read them.
 */
export function useCourseFromRoute() {
  const route = useRoute()
  const router = useRouter()
  const company = useSelectedCompany()

  const course = ref<GroupTrainingRecord>()
  /** The course's activities, followed by its evaluations. */
  const activityList = shallowRef<ActivityRecord[]>([])
  const materials = shallowRef<SupportMaterialRecord[]>([])
  const isLoading = ref(false)
  const isLoadingContents = ref(false)
  const hasFailed = ref(false)
  const asksForReview = ref(false)

  const getCourseIds = () => ({ ...route.params }) as CourseIds
  let latestRequestId = 0

  /** A background reload shows no loading state and no errors. */
  async function load({ isBackgroundReload = false } = {}) {
    const requestId = ++latestRequestId
    // If a newer request has started or the user has left the page, the response is ignored.
    const isStale = () => requestId !== latestRequestId
    const ids = getCourseIds()
    let loadedCourse: GroupTrainingRecord | undefined
    isLoading.value = !isBackgroundReload || !course.value
    hasFailed.value = false
    try {
      loadedCourse = await readCourse(ids)
      if (isStale()) return
      updateCourse(loadedCourse, isBackgroundReload)
      isLoading.value = false
      isLoadingContents.value = activityList.value.length === 0
      const contents = await readCourseContents(ids, loadedCourse)
      if (isStale()) return
      updateContents(course.value!, contents)
    } catch (error) {
      logError(error)
      if (isStale()) return
      hasFailed.value = activityList.value.length === 0
      // If the course doesn't exist, leave the page. On phones, also leave the page if only the contents don't exist.
      const isNotFound = getErrorResponse(error)?.status === 404
      if (isNotFound && (!loadedCourse || isMobile)) {
        notify('negative', 'not_allowed_or_page_not_found')
        await router.replace({ name: 'courses' })
      } else if (course.value && !isBackgroundReload) notify('negative', 'error_loading_data')
    } finally {
      if (!isStale()) isLoading.value = isLoadingContents.value = false
    }
  }

  function updateCourse(loadedCourse: GroupTrainingRecord, isBackgroundReload: boolean) {
    const wasPassedBefore = isPassed(course.value)
    course.value = loadedCourse
    // A background reload must not ask for a review twice, or interrupt a user who is writing.
    if (isBackgroundReload && (wasPassedBefore || hasUnsavedText())) return
    const canReview = Boolean(company.value?.use_comments_group_training) && !loadedCourse.starred
    asksForReview.value = canReview && isPassed(loadedCourse)
  }

  const isPassed = (record: GroupTrainingRecord | undefined) =>
    record?.group_training_user_result_status === resultStatuses.passed

  function updateContents(displayedCourse: GroupTrainingRecord, contents: CourseContents) {
    // The page hides sections without items. So add the numbers that the server hasn't sent.
    displayedCourse.qty_group_training_activities ??= contents.activities.length
    displayedCourse.qty_group_training_evaluations ??= contents.evaluations.length
    displayedCourse.qty_group_training_materials ??= contents.materials.length
    materials.value = contents.materials
    activityList.value = buildActivityList(contents.activities, contents.evaluations)
    dispatch('activities/SET_ACTIVITIES', [activityList.value])
    dispatch('activities/SET_ACTIVITIES_MENU_LOADING', [activityList.value, false])
  }

  const toMaterialIds = (material_id: Id) => ({ ...getCourseIds(), material_id })
  const materialSource = {
    readWithPages: (id: Id) => readCourseMaterial(toMaterialIds(id)),
    countDownload: (id: Id) => reportCourseMaterialDownload(toMaterialIds(id)),
    async reload() {
      const { id, id_trail } = route.params
      const files = await readCourseMaterials(getCourseIds())
      const isSameCourse = route.params.id === id && route.params.id_trail === id_trail
      if (isSameCourse) materials.value = files
    },
  }

  function resetAndLoad() {
    dispatch('activities/CLEAR_ACTIVITIES', [])
    course.value = undefined
    activityList.value = []
    materials.value = []
    void load()
  }

  // The search and notifications can open another course while this page is open.
  // The params also change when the user leaves the page, so check the route name.
  watch(
    () => `${route.params.id_trail}/${route.params.id}`,
    () => {
      if (route.name === 'course' || route.name === 'trail_course') resetAndLoad()
    },
  )
  onBeforeUnmount(() => {
    latestRequestId += 1
  })
  // This event is emitted when the server has received the user's progress in a video. The user may
  // already be back on this page.
  useEventBusListener('getActivities', () => void load({ isBackgroundReload: true }))
  resetAndLoad()

  return {
    course,
    activityList,
    isLoading,
    isLoadingContents,
    hasFailed,
    asksForReview,
    load,
    materials,
    materialSource,
    activities: computed(() => activityList.value.filter((activity) => !isEvaluationForm(activity))),
    evaluations: computed(() => activityList.value.filter(isEvaluationForm)),
  }
}
