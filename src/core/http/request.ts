import { settings } from '../settings'
import { getter } from '../state'
import { getApiHeaders, urlEncodedContentType } from './api_headers'
import { insertPathParams, isAbsoluteUrl, type PathParams } from './path_params'

// Describes a request, and converts it to the URL, headers and body for `fetch`.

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

export function getUrl({ path, ids, params }: Request) {
  const pathWithIds = insertPathParams(path, ids)
  const url = isAbsoluteUrl(path) ? pathWithIds : `${settings.apiAddress}/${pathWithIds.replace(/^\//, '')}`
  const query = toUrlEncodedForm(params).toString()
  return query ? `${url}?${query}` : url
}

/** Whether `fetch` can send the request body unchanged. All other bodies are converted to JSON. */
const canBeSentAsIs = (body: unknown): body is BodyInit | undefined =>
  body === undefined || body instanceof URLSearchParams || body instanceof FormData || body instanceof Blob

export const getBody = ({ body }: Request) => (canBeSentAsIs(body) ? body : JSON.stringify(body))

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
