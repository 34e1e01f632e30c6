type HttpStatus = number

export const httpStatusOk = 200

/** In milliseconds. How long to wait before a retry. */
export const retryDelay = 15_000

/** Whether a retry would fail too. After 401, the token is renewed. After 408 and 429, the server may be less busy. */
export const isPermanentHttpError = (status: HttpStatus = 0) =>
  status >= 400 && status < 500 && ![401, 408, 429].includes(status)

const isSuccess = (status: HttpStatus) => status >= 200 && status < 300

/**
 * Retries a request until it succeeds, fails permanently, or is no longer needed.
 * `sendRequest` returns the HTTP status, or 0 without a response.
 *
 * When a live event starts, all users send requests in the same second. So the server may be too busy at first.
 */
export async function retryRequestUntilAccepted(
  sendRequest: () => Promise<HttpStatus>,
  isStillNeeded: () => boolean,
): Promise<HttpStatus> {
  let status = 0
  while (isStillNeeded()) {
    status = await sendRequest()
    if (isSuccess(status) || isPermanentHttpError(status)) break
    await new Promise((resolve) => setTimeout(resolve, retryDelay))
  }
  return status
}
