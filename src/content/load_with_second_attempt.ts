import { logError } from '@/core/reporting/log_error'
import { isTemporaryError } from '@/shared/retry_request'

/** In milliseconds. The connection may only be interrupted for a moment. */
const delayBeforeSecondAttempt = 2000

/** Calls `load`, and once more if the request fails but may succeed later. */
export async function loadWithSecondAttempt<T>(load: () => Promise<T>, isStillNeeded: () => boolean): Promise<T> {
  try {
    return await load()
  } catch (error) {
    if (!isTemporaryError(error)) throw error
    logError(error)
    await new Promise((resolve) => setTimeout(resolve, delayBeforeSecondAttempt))
    if (!isStillNeeded()) throw error
    return load()
  }
}
