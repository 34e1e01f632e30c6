import { expect, test, vi } from 'vitest'
import type { ActivityRecord, UserTestResult } from '@/api/activities'
import { useSubmitTestOnce } from './use_submit_answers_once'

const createActivityList = (...attempts: Partial<UserTestResult>[]) =>
  [{ type_activity: 'test', type_id: 1, user_test_results: attempts }] as unknown as ActivityRecord[]

/** The activity list on the server. `undefined` while there is no connection. */
let listOnServer: ActivityRecord[] | undefined
/** The copy in the store. The page also reloads this list in the background. */
let storedList = createActivityList()

vi.mock('../activity_context', () => ({ useActivityContext: () => ({ config: {}, name: 'course', ids: {} }) }))
vi.mock('../activity_layout_configs', () => ({
  activityLayoutConfigs: { course: { loadActivities: async () => listOnServer ?? Promise.reject(new Error()) } },
}))
vi.mock('@/core/state', () => ({ getter: () => storedList }))

test('if the response to the answers of a test is lost, a second click finds the result and uses up no other attempt', async () => {
  const submitOnce = useSubmitTestOnce(storedList[0]!)
  const submit = vi.fn(() => Promise.reject(new Error()))
  await expect(submitOnce(submit)).rejects.toThrow()

  const savedAttempt = { id: 7, date: '2026-01-30', status: 1, score: 3 }
  listOnServer = storedList = createActivityList(savedAttempt)
  expect(await submitOnce(submit)).toEqual(savedAttempt)
  expect(submit).toHaveBeenCalledTimes(1)
})
