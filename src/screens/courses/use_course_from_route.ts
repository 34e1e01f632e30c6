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
import { startNewTask } from '@/core/helpers/browser_tasks'
import { getErrorResponse } from '@/core/http'
import { isNativeApp } from '@/core/native_app'
import { notify } from '@/core/notify'
import { isMobile } from '@/core/platform'
import { logError } from '@/core/reporting/log_error'
import { isPageCovered } from '@/core/router'
import { dispatch } from '@/core/state'
import { useSelectedCompany } from '@/session/selected_company'
import { httpStatusOk } from '@/shared/retry_request'
import { useReloadWithRetries } from '@/shared/use_reload_with_retries'
import { findLastCourse, saveLastCourse, updateLastCourse } from './last_course'

/**
 * Loads the course in the URL with its activities, evaluations and materials. Also writes the activities to the store,
 * where the activity pages read them.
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

  const getCourseIds = () => ({ ...route.params }) as CourseIds

  // --- Loading ---

  /** Only the latest call of `load` changes the page. Each call increases this number, and so does leaving the page. */
  let latestLoadId = 0
  const { reloadWithRetries, stopRetries } = useReloadWithRetries(() => load({ isBackgroundReload: true }))

  /**
   * A background reload shows no loading state and no errors. Returns the HTTP status of the request that has failed (0 without a
   * response), or 200 if all have succeeded.
   */
  async function load({ isBackgroundReload = false } = {}): Promise<number> {
    latestLoadId += 1
    const loadId = latestLoadId
    const isStale = () => loadId !== latestLoadId

    const ids = getCourseIds()
    const { path } = route
    let isCourseLoaded = false
    let httpStatus = httpStatusOk
    isLoading.value = !isBackgroundReload || !course.value
    hasFailed.value = false
    try {
      const loadedCourse = await readCourse(ids)
      if (isStale()) return httpStatusOk
      isCourseLoaded = true
      void updateReviewDialog(course.value, loadedCourse, isBackgroundReload)
      course.value = loadedCourse
      isLoading.value = false

      isLoadingContents.value = activityList.value.length === 0
      const contents = await readCourseContents(ids, loadedCourse)
      if (isStale()) return httpStatusOk
      showContents(contents)
      saveLastCourse({ path, course: loadedCourse, contents })
    } catch (error) {
      logError(error)
      if (isStale()) return httpStatusOk
      httpStatus = getErrorResponse(error)?.status ?? 0
      const hasNoConnection = !httpStatus
      const isLastCourseVisible = isNativeApp && hasNoConnection && showLastCourse(path)
      hasFailed.value = activityList.value.length === 0
      // If the course doesn't exist, leave the page. On phones, also leave the page if only the contents don't exist.
      const isNotFound = httpStatus === 404
      if (isNotFound && (!isCourseLoaded || isMobile)) {
        notify('negative', 'not_allowed_or_page_not_found')
        await router.replace({ name: 'courses' })
      } else if (course.value && !isBackgroundReload && !isLastCourseVisible) {
        notify('negative', 'error_loading_data')
      }
    }
    if (isStale()) return httpStatusOk
    isLoading.value = false
    isLoadingContents.value = false
    return httpStatus
  }

  function showContents(contents: CourseContents) {
    materials.value = contents.materials
    activityList.value = buildActivityList(contents.activities, contents.evaluations)
    dispatch('activities/SET_ACTIVITIES', [activityList.value])
    dispatch('activities/SET_ACTIVITIES_MENU_LOADING', [activityList.value, false])
  }

  /** Shows the last course if it has this path. Returns whether it does. */
  function showLastCourse(path: string) {
    const lastCourse = findLastCourse(path)
    if (activityList.value.length || !lastCourse) return false
    course.value ??= lastCourse.course
    showContents(lastCourse.contents)
    return true
  }

  function clearAndLoad() {
    // A retry for the previous course would cancel the next request.
    stopRetries()
    updateLastCourse()
    dispatch('activities/CLEAR_ACTIVITIES', [])
    course.value = undefined
    activityList.value = []
    materials.value = []
    void load()
  }

  // --- Review of a passed course ---

  const asksForReview = ref(false)
  /** The review dialog is open while this is a course. To close itself, the dialog sets it to `null`. */
  const courseToReview = computed({
    get: () => (asksForReview.value && course.value ? course.value : null),
    set: () => {
      asksForReview.value = false
    },
  })

  async function updateReviewDialog(
    previousCourse: GroupTrainingRecord | undefined,
    loadedCourse: GroupTrainingRecord,
    isBackgroundReload: boolean,
  ) {
    // A background reload must not ask for a review twice, or interrupt a user who has opened another dialog.
    if (isBackgroundReload && (isPassed(previousCourse) || isPageCovered())) return
    const canReview = Boolean(company.value?.use_comments_group_training) && !loadedCourse.starred
    const mustAsk = canReview && isPassed(loadedCourse)
    // Render the page first, and the dialog in a new task.
    if (mustAsk) await startNewTask()
    asksForReview.value = mustAsk
  }

  // --- Materials ---

  const getMaterialIds = (material_id: Id) => ({ ...getCourseIds(), material_id })

  /** The requests that `MaterialsSection` needs. */
  const materialRequests = {
    readWithPages: (id: Id) => readCourseMaterial(getMaterialIds(id)),
    countDownload: (id: Id) => reportCourseMaterialDownload(getMaterialIds(id)),
    async reload() {
      const { id, id_trail } = route.params
      const loadedMaterials = await readCourseMaterials(getCourseIds())
      const isSameCourse = route.params.id === id && route.params.id_trail === id_trail
      if (isSameCourse) materials.value = loadedMaterials
    },
  }

  // --- When to load ---

  clearAndLoad()
  // The search and notifications can open another course while this page is open.
  watch([() => route.params.id_trail, () => route.params.id], () => {
    // When the user leaves this page, the ids change, too. Ignore that change.
    if (route.name === 'course' || route.name === 'trail_course') clearAndLoad()
  })
  // Emitted when the server has saved the user's progress in an activity. The user may already be back on this page.
  // Without retries, the page would go on showing the old progress.
  useEventBusListener('getActivities', reloadWithRetries)
  onBeforeUnmount(() => {
    latestLoadId += 1
  })

  const activities = computed(() => activityList.value.filter((activity) => !isEvaluationForm(activity)))
  const evaluations = computed(() => activityList.value.filter(isEvaluationForm))

  return {
    course,
    activityList,
    activities,
    evaluations,
    materials,
    /** The numbers that the server sends with the course or, if they are missing, the numbers of loaded items. */
    itemCounts: computed(() => ({
      activities: course.value?.qty_group_training_activities ?? activities.value.length,
      evaluations: course.value?.qty_group_training_evaluations ?? evaluations.value.length,
      materials: course.value?.qty_group_training_materials ?? materials.value.length,
    })),
    materialRequests,
    isLoading,
    isLoadingContents,
    hasFailed,
    load,
    courseToReview,
  }
}

const isPassed = (course: GroupTrainingRecord | undefined) =>
  course?.group_training_user_result_status === resultStatuses.passed

export type CourseContents = Awaited<ReturnType<typeof readCourseContents>>

/** Loads the activities, evaluations and materials. Doesn't request lists that are empty, according to the course. */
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
