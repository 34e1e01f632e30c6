import { settings } from '../settings'
import { getter, sharedSession } from '../state'
import { getApiHeaders, urlEncodedContentType } from './api_headers'
import { insertPathParams, isAbsoluteUrl, type PathParams } from './path_params'
import { type HttpResponse, RequestError } from './request_error'

export interface RequestOptions {
  /** Values for the `:name` placeholders of the path. */
  ids?: PathParams
  /** Query parameters. An array is sent as repeated parameters. */
  params?: Record<string, unknown>
  /** Headers for requests to other hosts. `getApiHeaders` sets the headers for our own API. */
  headers?: Record<string, string>
  /**
   * An access token to send instead of the session's, for example before the session starts. Empty: no access token is
   * sent.
   */
  accessToken?: string
  /** Whether the request continues after the page is closed. */
  keepalive?: boolean
  /**
   * Whether a response without data is valid: an empty one, `null`, or a word such as "OK". The caller then gets an empty
   * object or the word. By default, this is an error for GET requests only, because these expect data.
   */
  canBeEmpty?: boolean
  /** For `$http.get`: whether the server may send `null` instead of an empty record. The caller then gets an empty object. */
  canBeNull?: boolean
}

export interface Request extends RequestOptions {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  /** A path of the API server, or the URL of another server. */
  path: string
  body?: unknown
}

/**
 * Creates a URL-encoded form. An array becomes several fields with the same name. `null` and `undefined` are left out.
 */
export function toUrlEncodedForm(fields: Record<string, unknown> = {}) {
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(fields)) {
    const values = Array.isArray(value) ? value : [value]
    for (const entry of values) if (entry !== undefined && entry !== null) form.append(name, String(entry))
  }
  return form
}

function getUrl({ path, ids, params }: Request) {
  const pathWithIds = insertPathParams(path, ids)
  const url = isAbsoluteUrl(path) ? pathWithIds : `${settings.apiAddress}/${pathWithIds.replace(/^\//, '')}`
  const query = toUrlEncodedForm(params).toString()
  return query ? `${url}?${query}` : url
}

/** Whether `fetch` can send the request body unchanged. All other bodies are converted to JSON. */
const canBeSentAsIs = (body: unknown): body is BodyInit | undefined =>
  body === undefined || body instanceof URLSearchParams || body instanceof FormData || body instanceof Blob

const clientCredentials = `Basic ${btoa(`${settings.clientId}:${settings.clientSecret}`)}`

export function getHeaders({ path, headers, accessToken, body }: Request) {
  const { 'content-type': apiContentType = 'application/json', authorization } = getApiHeaders(path, {
    accessToken: accessToken ?? getter('common/access_token'),
    client: clientCredentials,
  })
  const allHeaders: Record<string, string> = { ...headers }
  if (authorization) allHeaders.authorization = authorization
  // The browser sets the content type of files and forms with files.
  if (body instanceof URLSearchParams) allHeaders['content-type'] = urlEncodedContentType
  else if (!canBeSentAsIs(body)) allHeaders['content-type'] = apiContentType
  return allHeaders
}

function parseJsonOrText(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Whether the API server has sent this response, and whether it contains data if the request expects data. */
function isValidApiResponse(text: string, data: unknown, canBeEmpty: boolean) {
  // An HTML page comes from a gateway. It is unknown whether the API server has processed the request.
  const isHtml = /^\s*</.test(text)
  const isEmptyOrWord = text === '' || data === text
  return !isHtml && (canBeEmpty || !isEmptyOrWord)
}

/** Sends a request without renewing an expired access token. Throws a `RequestError` if the request fails. */
export async function sendOnce<T>(request: Request): Promise<HttpResponse<T>> {
  const { method, path, body, keepalive } = request
  const canBeEmpty = request.canBeEmpty ?? method !== 'GET'
  // This tab is reloading, because the session has ended or changed in another tab. So send no more requests.
  if (sharedSession.isReloading()) throw new RequestError(method, path)

  const response = await fetch(getUrl(request), {
    method,
    headers: getHeaders(request),
    body: canBeSentAsIs(body) ? body : JSON.stringify(body),
    keepalive,
  }).catch(() => undefined)
  const text = await response?.text().catch(() => undefined)
  if (!response || text === undefined) throw new RequestError(method, path)

  const { status } = response
  const data = parseJsonOrText(text)
  if (!response.ok) throw new RequestError(method, path, { status, data })
  const isOtherServer = isAbsoluteUrl(path)
  if (isOtherServer) return { status, data: data as T }
  if (!isValidApiResponse(text, data, canBeEmpty)) throw new RequestError(method, path)
  // Return an object, so that callers that accept an empty response can read fields of `data` without a check.
  const hasNoData = canBeEmpty && (data === null || data === '')
  return { status, data: (hasNoData ? {} : data) as T }
}
