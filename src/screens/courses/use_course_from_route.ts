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

/**
 * Loads the activities, evaluations and materials of a course. A list isn't requested if the
 * course's record says that it is empty.
 */
const readCourseContents = (ids: CourseIds, course: GroupTrainingRecord) =>
  Promise.all([
    (course.qty_group_training_activities ?? 1) > 0 ? readActivitiesWithProgress(ids) : [],
    (course.qty_group_training_evaluations ?? 1) > 0 ? readCourseEvaluations(ids) : [],
    (course.qty_group_training_materials ?? 1) > 0 ? readCourseMaterials(ids) : [],
  ])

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
  let lastRequest = 0

  async function load({ isBackgroundReload = false } = {}) {
    const request = ++lastRequest
    // If a newer request has started or the user has left the page, the response is ignored.
    const isLatest = () => request === lastRequest
    const ids = getCourseIds()
    let isCourseFound = false
    isLoading.value = !isBackgroundReload || !course.value
    hasFailed.value = false
    try {
      const record = await readCourse(ids)
      if (!isLatest()) return
      isCourseFound = true
      const isApproved = record.group_training_user_result_status === resultStatuses.passed
      const wasApproved = course.value?.group_training_user_result_status === resultStatuses.passed
      course.value = record
      // A background reload must not ask for a review twice, or interrupt a user who is writing.
      const canAskForReview = !isBackgroundReload || (!wasApproved && !hasUnsavedText())
      if (canAskForReview)
        asksForReview.value = isApproved && !record.starred && Boolean(company.value?.use_comments_group_training)
      isLoading.value = false
      isLoadingContents.value = activityList.value.length === 0
      const [activities, evaluations, files] = await readCourseContents(ids, record)
      if (!isLatest()) return
      course.value.qty_group_training_activities ??= activities.length
      course.value.qty_group_training_evaluations ??= evaluations.length
      course.value.qty_group_training_materials ??= files.length
      materials.value = files
      activityList.value = buildActivityList(activities, evaluations)
      dispatch('activities/SET_ACTIVITIES', [activityList.value])
      dispatch('activities/SET_ACTIVITIES_MENU_LOADING', [activityList.value, false])
    } catch (error) {
      logError(error)
      if (!isLatest()) return
      hasFailed.value = activityList.value.length === 0
      // If the course doesn't exist, leave the page. On phones, also leave the page if only the contents don't exist.
      if (getErrorResponse(error)?.status === 404 && (!isCourseFound || isMobile)) {
        notify('negative', 'not_allowed_or_page_not_found')
        await router.replace({ name: 'courses' })
      } else if (course.value && !isBackgroundReload) notify('negative', 'error_loading_data')
    } finally {
      if (isLatest()) isLoading.value = isLoadingContents.value = false
    }
  }

  const toMaterialIds = (material_id: Id) => ({ ...getCourseIds(), material_id })
  const materialSource = {
    read: (id: Id) => readCourseMaterial(toMaterialIds(id)),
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
    lastRequest += 1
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
