import { expect, it, vi } from 'vitest'
import { useEnrolment } from './use_enrolment'

vi.mock('@/core/overlay', () => ({ withOverlay: (work: () => unknown) => work() }))
vi.spyOn(console, 'error').mockImplementation(() => {})

const lost = () => Promise.reject(new Error('No answer'))

it('a record is sent once; until a fresh one is there, a press only asks for it', async () => {
  let course = { id: 1 }
  const send = vi.fn(async () => {})
  const reload = vi.fn(async () => { course = { id: 1 } })
  const { isSending, toggle } = useEnrolment(send, reload)

  reload.mockImplementationOnce(lost)
  await Promise.all([toggle(course), toggle(course)])
  await toggle(course)
  expect([send.mock.calls.length, reload.mock.calls.length, isSending.value]).toEqual([1, 2, false])

  send.mockImplementationOnce(lost)
  await toggle(course)
  await toggle(course)
  expect([send.mock.calls.length, reload.mock.calls.length]).toEqual([3, 4])
})

it('a record that the answer brings up to date can be sent again; without an answer it is read first', async () => {
  const event = { isRegistered: false }
  const send = vi.fn(async () => { event.isRegistered = !event.isRegistered; return true })
  const reload = vi.fn(async () => true)
  const { toggle } = useEnrolment(send, reload)

  await toggle(event)
  await toggle(event)
  expect([send.mock.calls.length, reload.mock.calls.length, event.isRegistered]).toEqual([2, 0, false])

  send.mockImplementationOnce(lost)
  reload.mockImplementationOnce(lost)
  await toggle(event)
  await toggle(event)
  expect([send.mock.calls.length, reload.mock.calls.length]).toEqual([3, 2])
  await toggle(event)
  expect(event.isRegistered).toBe(true)
})
