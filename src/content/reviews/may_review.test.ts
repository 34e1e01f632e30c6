import { expect, test } from 'vitest'
import { mayReview, type ReviewedRecord } from './may_review'

test.each<[Parameters<typeof mayReview>[0], Partial<ReviewedRecord>, onDesktop: boolean, onPhone: boolean]>([
  ['courses', { group_training_user_result_status: 1, user_progress: 90 }, true, true],
  ['courses', { group_training_user_result_status: '1' }, true, true],
  ['courses', { user_progress: 100 }, false, true],
  ['courses', { group_training_user_result_status: 2, user_progress: 90 }, false, false],
  ['trails', { user_trail_progress: 100 }, true, true],
  ['podcasts', { user_progress: 100 }, true, true],
  ['podcasts', { user_progress: 99 }, false, false],
])('%s with %o', (module, fields, onDesktop, onPhone) => {
  const record = { id: 1, title: '', ...fields }
  expect([mayReview(module, record, false), mayReview(module, record, true)]).toEqual([onDesktop, onPhone])
})
