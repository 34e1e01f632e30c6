const minRetryDelay = 5_000
const maxRetryDelay = 60_000
/** The shortest pause after a failed request, in milliseconds. */
const minPauseAfterFailure = 1_000

/** Decides when an infinite list sends its next request: at once, or after a pause if the last request has failed. */
export function createRequestTimer(sendRequest: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let retryDelay = minRetryDelay
  let failedAt = 0

  function startTimer(milliseconds: number) {
    stop()
    timer = setTimeout(sendRequest, milliseconds)
  }

  function stop() {
    clearTimeout(timer)
    document.removeEventListener('scroll', scheduleRequest, { capture: true })
  }

  /** The user needs more items: sends the request at once, or one second after the last failure. */
  function scheduleRequest() {
    const earliestTime = failedAt + minPauseAfterFailure
    startTimer(Math.max(0, earliestTime - Date.now()))
  }

  /**
   * A request has failed: sends it again after 5 seconds, and after each further failure twice as long. If the user scrolls,
   * sends it sooner.
   */
  function scheduleRetry() {
    failedAt = Date.now()
    startTimer(retryDelay)
    retryDelay = Math.min(retryDelay * 2, maxRetryDelay)
    document.addEventListener('scroll', scheduleRequest, { passive: true, capture: true })
  }

  /** Call this after a successful request. */
  function resetPauses() {
    failedAt = 0
    retryDelay = minRetryDelay
  }

  return { scheduleRequest, scheduleRetry, resetPauses, stop }
}
