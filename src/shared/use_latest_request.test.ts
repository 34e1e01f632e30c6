import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useLatestRequest } from './use_latest_request'

vi.mock('@/core/reporting/log_error')

it('after the back button, a failed request is repeated once, unless the component handles errors itself', async () => {
  vi.useFakeTimers()
  const request = vi.fn(async (id: number) => id)
  const failToLoad = async (load: (id: number) => Promise<void>, id: number) => {
    request.mockRejectedValueOnce(new Error())
    await load(id)
  }
  const comeBack = async () => {
    window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
    await vi.advanceTimersByTimeAsync(0)
  }

  await effectScope().run(async () => {
    const { data, load } = useLatestRequest(request)
    const { load: loadAfterClick } = useLatestRequest(request, () => {})
    await failToLoad(load, 1)
    await failToLoad(loadAfterClick, 2)
    await comeBack()
    await comeBack()
    expect(data.value).toBe(1)
    await failToLoad(load, 3)
    // `RetryMessage` adds its event listener later than `useLatestRequest`.
    window.addEventListener('pageshow', () => void load(4), { once: true })
    await comeBack()
  })
  expect(request.mock.calls.flat()).toEqual([1, 2, 1, 3, 4])
})

it('only the latest request counts, and none after a reset', async () => {
  vi.useFakeTimers()
  /** Takes this number of milliseconds. Negative numbers fail. */
  const request = async (duration: number) => {
    await new Promise((resolve) => setTimeout(resolve, Math.abs(duration)))
    if (duration < 0) throw new Error()
    return duration
  }
  await effectScope().run(async () => {
    const { data, isLoading, hasFailed, load, reset } = useLatestRequest(request)
    const getState = () => [data.value, isLoading.value, hasFailed.value]
    void load(30)
    void load(-20)
    void load(10)
    await vi.advanceTimersByTimeAsync(5)
    expect(getState()).toEqual([undefined, true, false])
    await vi.advanceTimersByTimeAsync(50)
    expect(getState()).toEqual([10, false, false])
    // After an error, the old data stays.
    void load(-10)
    await vi.advanceTimersByTimeAsync(10)
    expect(getState()).toEqual([10, false, true])
    void load(10)
    expect(getState()).toEqual([10, true, false])
    reset()
    await vi.advanceTimersByTimeAsync(10)
    expect(getState()).toEqual([undefined, false, false])
  })
})
