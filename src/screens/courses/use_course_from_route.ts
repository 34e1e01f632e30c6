import { computed, ref, shallowRef } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import {
  type CourseIds,
  type GroupTrainingRecord,
  readCourse,
  readCourseEvaluations,
  readCourseMaterials,
} from '@/api/courses'
import type { SupportMaterialRecord } from '@/api/records'
import { buildActivityList } from '@/content/activities/activity_list'
import { readActivitiesWithProgress } from '@/content/activities/activity_progress'
import { isEvaluationForm } from '@/content/activities/activity_rules'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { isNativeApp } from '@/core/native_app'
import { notify } from '@/core/notify'
import { isMobile } from '@/core/platform'
import { logError } from '@/core/reporting/log_error'
import { dispatch } from '@/core/state'
import { isTemporaryError } from '@/shared/retry_request'
import { useIsUnmounted } from '@/shared/use_is_unmounted'
import { useReloadWithRetries } from '@/shared/use_reload_with_retries'
import { findLastCourse, saveLastCourse, updateLastCourse } from './last_course'
import { useCourseMaterialRequests } from './use_course_material_requests'
import { useCourseReview } from './use_course_review'

interface FailedLoad {
  error: unknown
  /** Whether only the contents couldn't be loaded. */
  isCourseLoaded: boolean
  isBackgroundReload: boolean
}

/**
 * Loads the course in the URL, and then its contents: activities, evaluations and materials. Also writes the activities to the
 * store, where the activity pages read them. The page is remounted for each course, so the ids never change.
 */
export function useCourseFromRoute() {
  const { path, params } = useRoute()
  const ids = { ...params } as CourseIds
  const router = useRouter()

  const course = ref<GroupTrainingRecord>()
  /** The course's activities, followed by its evaluations. */
  const activityList = shallowRef<ActivityRecord[]>([])
  const activities = computed(() => activityList.value.filter((activity) => !isEvaluationForm(activity)))
  const evaluations = computed(() => activityList.value.filter(isEvaluationForm))
  const materials = shallowRef<SupportMaterialRecord[]>([])

  const isLoading = ref(false)
  const isLoadingContents = ref(false)
  /** Whether the course or its contents failed to load, and there are no previously loaded activities to show. */
  const hasFailed = ref(false)

  const { courseToReview, updateReviewDialog } = useCourseReview(course)

  // --- Loading ---

  let latestLoadId = 0
  const isUnmounted = useIsUnmounted()

  /**
   * A background reload shows no loading state and no errors. Returns 'retry' if a request has failed, but may succeed later.
   */
  async function load({ isBackgroundReload = false } = {}): Promise<'retry' | undefined> {
    latestLoadId += 1
    const loadId = latestLoadId
    /** False if `load` was called again or the user has left the page. Then the responses are ignored. */
    const isLatest = () => !isUnmounted() && loadId === latestLoadId

    let loadedCourse: GroupTrainingRecord | undefined
    isLoading.value = !isBackgroundReload || !course.value
    hasFailed.value = false
    try {
      loadedCourse = await readCourse(ids)
      if (!isLatest()) return
      void updateReviewDialog(course.value, loadedCourse, isBackgroundReload)
      course.value = loadedCourse
      isLoading.value = false

      isLoadingContents.value = activityList.value.length === 0
      const contents = await readCourseContents(ids, loadedCourse)
      if (!isLatest()) return
      showContents(contents)
      saveLastCourse({ path, course: loadedCourse, contents })
    } catch (error) {
      logError(error)
      if (!isLatest()) return
      await handleError({ error, isCourseLoaded: loadedCourse !== undefined, isBackgroundReload })
      if (isTemporaryError(error)) return 'retry'
    } finally {
      if (isLatest()) {
        isLoading.value = false
        isLoadingContents.value = false
      }
    }
  }

  function showContents(contents: CourseContents) {
    materials.value = contents.materials
    activityList.value = buildActivityList(contents.activities, contents.evaluations)
    dispatch('activities/SET_ACTIVITIES', [activityList.value])
    dispatch('activities/SET_ACTIVITIES_MENU_LOADING', [activityList.value, false])
  }

  async function handleError({ error, isCourseLoaded, isBackgroundReload }: FailedLoad) {
    const response = getErrorResponse(error)
    const hasNoConnection = !response
    const isLastCourseVisible = isNativeApp && hasNoConnection && showLastCourse()
    hasFailed.value = activityList.value.length === 0
    if (isLastCourseVisible) return

    // If the course doesn't exist, leave the page. On phones, also leave the page if only the contents don't exist.
    if (response?.status === 404 && (!isCourseLoaded || isMobile)) {
      notify('negative', 'not_allowed_or_page_not_found')
      await router.replace({ name: 'courses' })
      return
    }
    if (course.value && !isBackgroundReload) notify('negative', 'error_loading_data')
  }

  /** Shows the saved copy of this course if there is one. Returns whether it does. */
  function showLastCourse() {
    const lastCourse = findLastCourse(path)
    if (activityList.value.length || !lastCourse) return false
    course.value ??= lastCourse.course
    showContents(lastCourse.contents)
    return true
  }

  // --- When to load ---

  updateLastCourse()
  dispatch('activities/CLEAR_ACTIVITIES', [])
  void load()
  // Emitted when the server has saved the user's progress in an activity. The user may already be back on this page.
  // Without retries, the page would go on showing the old progress.
  useEventBusListener(
    'getActivities',
    useReloadWithRetries(() => load({ isBackgroundReload: true })),
  )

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
    materialRequests: useCourseMaterialRequests(materials),
    isLoading,
    isLoadingContents,
    hasFailed,
    load,
    courseToReview,
  }
}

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
