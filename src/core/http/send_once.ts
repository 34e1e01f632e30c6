import { sharedSession } from '../state'
import { isAbsoluteUrl } from './path_params'
import { getBody, getHeaders, getUrl, type Request } from './request'
import { type HttpResponse, RequestError } from './request_error'

/** Sends a request without renewing an expired access token. Throws a `RequestError` if the request fails. */
export async function sendOnce<T>(request: Request): Promise<HttpResponse<T>> {
  const { method, path, keepalive } = request
  // This tab is reloading, because the session has ended or changed in another tab. So send no more requests.
  if (sharedSession.isReloading()) throw new RequestError(method, path)

  const options = { method, headers: getHeaders(request), body: getBody(request), keepalive }
  const response = await fetch(getUrl(request), options).catch(() => undefined)
  const text = await response?.text().catch(() => undefined)
  if (!response || text === undefined) throw new RequestError(method, path)

  const { status } = response
  const data = parseJsonOrText(text)
  if (!response.ok) throw new RequestError(method, path, { status, data })
  return { status, data: checkData(request, text, data) as T }
}

function parseJsonOrText(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/**
 * Returns the data of a successful response. Throws if the response doesn't come from the API server, or if it contains no
 * data although the request expects some.
 */
function checkData({ method, path, canBeEmpty = method !== 'GET' }: Request, text: string, data: unknown) {
  const isOtherServer = isAbsoluteUrl(path)
  if (isOtherServer) return data

  // An HTML page comes from a gateway. It is unknown whether the API server has processed the request.
  const isHtml = /^\s*</.test(text)
  // The response isn't JSON, but empty or a word such as "OK".
  const isEmptyOrWord = data === text
  if (isHtml || (isEmptyOrWord && !canBeEmpty)) throw new RequestError(method, path)

  // Return an object, so that callers that accept an empty response can read fields of `data` without a check.
  const hasNoData = data === null || data === ''
  return hasNoData && canBeEmpty ? {} : data
}
