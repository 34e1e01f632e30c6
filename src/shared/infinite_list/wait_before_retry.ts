import { type Ref, watch } from 'vue'

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/**
 * Waits after a failed request: 5 seconds, and after each further failure twice as long, but at most a minute. If the user
 * scrolls, or if the end of the list comes near the viewport, waits only one second.
 */
export async function waitBeforeRetry(failedAttempts: number, isEndNear: Ref<boolean>) {
  const shortestPause = wait(1_000)
  const longestPause = wait(Math.min(5_000 * 2 ** (failedAttempts - 1), 60_000))
  const scroll = new Promise((resolve) => {
    document.addEventListener('scroll', resolve, { once: true, passive: true, capture: true })
    watch(isEndNear, resolve, { once: true })
  })
  await Promise.race([longestPause, scroll])
  await shortestPause
}
