import { expect, it, vi } from 'vitest'
import { retryDelay, sendWithRetries } from './retry_request'

it('if the server stays busy for a long time, a request is repeated until it succeeds', async () => {
  vi.useFakeTimers()
  const sendRequest = vi.fn(async () => 'retry')
  const result = sendWithRetries(sendRequest, () => true)
  await vi.advanceTimersByTimeAsync(100 * retryDelay)
  expect(sendRequest).toHaveBeenCalledTimes(101)
  sendRequest.mockResolvedValue('accepted')
  await vi.advanceTimersByTimeAsync(retryDelay)
  expect(await result).toBe('accepted')
})
