import { type Ref, watch } from 'vue'

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/**
 * Waits after a failed request: 5 seconds, and after each further failure twice as long, but at most a minute. If the list
 * moves, because the user scrolls or changes the size of the window, waits only one second.
 */
export async function waitBeforeRetry(failedAttempts: number, isEndNear: Ref<boolean>) {
  const shortestPause = wait(1_000)
  const longestPause = wait(Math.min(5_000 * 2 ** (failedAttempts - 1), 60_000))
  const movement = new Promise((resolve) => {
    document.addEventListener('scroll', resolve, { once: true, passive: true, capture: true })
    watch(isEndNear, resolve, { once: true })
  })
  await Promise.race([longestPause, movement])
  await shortestPause
}
