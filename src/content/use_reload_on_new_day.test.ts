import { effectScope } from 'vue'
import { expect, it, vi } from 'vitest'
import { now } from '@/core/now'
import { useReloadOnNewDay } from './use_reload_on_new_day'

it('a page that stays open overnight loads the data of the new day, when no dialog is open, and retries after an error', async () => {
  vi.useFakeTimers()
  const reload = vi.fn(async () => {})
  const canRetry = vi.fn(() => false)
  const scope = effectScope()
  now.value = new Date(2031, 2, 1, 23, 59, 50)
  scope.run(() => useReloadOnNewDay(reload, canRetry))
  const waitUntil = async (time: Date) => {
    now.value = time
    await vi.advanceTimersByTimeAsync(60_000)
  }

  await waitUntil(new Date(2031, 2, 1, 23, 59, 55))
  expect(reload).toHaveBeenCalledTimes(0)
  // Quasar adds this class while a dialog is open.
  document.body.className = 'q-document--prevent-scroll'
  await waitUntil(new Date(2031, 2, 2))
  expect(reload).toHaveBeenCalledTimes(0)
  document.body.className = ''
  canRetry.mockReturnValueOnce(true)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reload).toHaveBeenCalledTimes(2)

  scope.stop()
  await waitUntil(new Date(2031, 2, 3))
  expect(reload).toHaveBeenCalledTimes(2)
})
