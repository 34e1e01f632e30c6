import { expect, it, vi } from 'vitest'
import { withTimeout } from './with_timeout'

it('if the server doesn’t respond to a check, users can submit the form after 10 seconds', async () => {
  vi.useFakeTimers()
  const submit = vi.fn()
  void withTimeout(new Promise(() => {})).then(submit)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(submit).toHaveBeenCalledWith(undefined)
})
