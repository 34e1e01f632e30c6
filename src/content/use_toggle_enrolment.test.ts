import { effectScope } from 'vue'
import { expect, it, vi } from 'vitest'
import { useToggleEnrolment } from './use_toggle_enrolment'

vi.mock('@/core/loading_overlay', () => ({ withLoadingOverlay: (work: () => unknown) => work() }))
vi.mock('@/core/notify', () => ({ notify: () => {}, hideErrorNotifications: () => {} }))
vi.spyOn(console, 'error').mockImplementation(() => {})

const failWithoutResponse = () => Promise.reject(new Error('No response'))

it('a double click, a lost response or a click in another tab doesn’t withdraw the user’s new enrolment', async () => {
  const serverRecord = { id: 1, is_self_subscribed: false }
  const displayedRecord = { ...serverRecord }
  const sendToggle = vi.fn(async () => {
    serverRecord.is_self_subscribed = !serverRecord.is_self_subscribed
  })
  const readRecord = vi.fn(async () => ({ ...serverRecord }))
  const reloadPage = vi.fn(async () => {})
  const scope = effectScope()
  const toggle = scope.run(() => useToggleEnrolment(readRecord, sendToggle, reloadPage))!

  // If the current state can't be loaded, no request is sent.
  readRecord.mockImplementationOnce(failWithoutResponse)
  await toggle(displayedRecord)
  expect([sendToggle.mock.calls.length, reloadPage.mock.calls.length]).toEqual([0, 1])

  await Promise.all([toggle(displayedRecord), toggle(displayedRecord)])
  // The page still shows the old record, in which the user isn't enrolled.
  await toggle(displayedRecord)
  expect([sendToggle.mock.calls.length, reloadPage.mock.calls.length, serverRecord.is_self_subscribed]).toEqual([
    1,
    3,
    true,
  ])

  vi.useFakeTimers()
  const toggleAndWait = () => Promise.all([toggle({ ...serverRecord }), vi.runAllTimersAsync()])

  // The first request changes nothing, because the server is still processing an earlier click.
  sendToggle.mockImplementationOnce(async () => {})
  await toggleAndWait()
  expect([sendToggle.mock.calls.length, serverRecord.is_self_subscribed]).toEqual([3, false])

  // The request succeeds, but its response is lost.
  sendToggle.mockImplementationOnce(async () => {
    serverRecord.is_self_subscribed = true
    return failWithoutResponse()
  })
  await toggle({ ...serverRecord })
  expect([sendToggle.mock.calls.length, serverRecord.is_self_subscribed]).toEqual([4, true])

  // The server updates the record one second later.
  sendToggle.mockImplementationOnce(
    async () =>
      void setTimeout(() => {
        serverRecord.is_self_subscribed = false
      }, 1000),
  )
  await toggleAndWait()
  expect([sendToggle.mock.calls.length, serverRecord.is_self_subscribed]).toEqual([5, false])

  // If the user leaves the page in the meantime, nothing is reloaded.
  const enrolment = toggle({ ...serverRecord })
  scope.stop()
  await enrolment
  expect([reloadPage.mock.calls.length, serverRecord.is_self_subscribed]).toEqual([6, true])
})
