import { getErrorResponse } from '@/core/http'
import { logError } from '@/core/reporting/log_error'
import { isPermanentHttpError } from '@/shared/retry_request'

/** In milliseconds. The connection may only be interrupted for a moment. */
const delayBeforeSecondAttempt = 2000

/** Whether a request has failed, but may succeed later. Without an error, the request hasn't failed. */
export const isTemporaryError = (error: unknown) =>
  error !== undefined && !isPermanentHttpError(getErrorResponse(error)?.status)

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
