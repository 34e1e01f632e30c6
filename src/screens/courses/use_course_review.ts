import { computed, ref, type Ref } from 'vue'
import type { GroupTrainingRecord } from '@/api/courses'
import { resultStatuses } from '@/api/status_codes'
import { startNewTask } from '@/core/helpers/browser_tasks'
import { isPageCovered } from '@/core/router'
import { useSelectedCompany } from '@/session/selected_company'

const isPassed = (course: GroupTrainingRecord | undefined) =>
  course?.group_training_user_result_status === resultStatuses.passed

/** Asks the user for a review of a passed course. */
export function useCourseReview(course: Ref<GroupTrainingRecord | undefined>) {
  const company = useSelectedCompany()

  const asksForReview = ref(false)
  /** The review dialog is open while this is a course. To close itself, the dialog sets it to `null`. */
  const courseToReview = computed({
    get: () => (asksForReview.value && course.value ? course.value : null),
    set: () => {
      asksForReview.value = false
    },
  })

  /** Call this whenever the course has loaded. `previousCourse` is the course as it was before. */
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

  return { courseToReview, updateReviewDialog }
}
