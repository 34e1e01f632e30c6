import { expect, it } from 'vitest'
import { ref } from 'vue'
import type { GroupTrainingRecord } from '@/api/courses'
import type { CompanyRecord } from '@/api/records'
import { resultStatuses } from '@/api/status_codes'
import { dispatch } from '@/core/state'
import { useCourseReview } from './use_course_review'

const { passed, failed } = resultStatuses

it.each<[string, isAsked: boolean, { status: number; starred?: boolean; hasReviews?: boolean }]>([
  ['has passed a course', true, { status: passed }],
  ['has failed a course', false, { status: failed }],
  ['has already reviewed a passed course', false, { status: passed, starred: true }],
  ['has passed a course of a company without reviews', false, { status: passed, hasReviews: false }],
])('a user who %s is asked for a review: %s', async (_, isAsked, { status, starred = false, hasReviews = true }) => {
  const clients = [{ id: 1, use_comments_group_training: hasReviews }] as CompanyRecord[]
  dispatch('params/SET_PARAMS', [[], clients, [], [], [], 0, []])
  dispatch('common/SET_CLIENT', [1])
  const course = { starred, group_training_user_result_status: status } as GroupTrainingRecord
  const { courseToReview, updateReviewDialog } = useCourseReview(ref(course))
  await updateReviewDialog(undefined, course, false)
  expect(courseToReview.value !== null).toBe(isAsked)
})
