import { logFailure } from '../reporting/log_failure'
import { settings } from '../settings'
import { dispatch, getter } from '../state'
import { fillPath, type Ids, isAbsolute } from './address'
import { formType, meansSessionIsOver, requestHeaders } from './authorization'
import { refusal, type Reply, RequestError } from './request_error'

export { refusal } from './request_error'

export interface TokenResponse {
  access_token: string
  refresh_token: string
  user_firebase_token: string
}

interface Options {
  /** Values for the `:name` segments of the path. */
  ids?: Ids
  /** The query; a list repeats its key. */
  params?: Record<string, unknown>
  /** For addresses of other hosts; the server's own follow its rules. */
  headers?: Record<string, string>
  /** A token that is still to be confirmed; without it the session's own is sent. */
  accessToken?: string
  /** The request goes on when the page is closed. */
  keepalive?: boolean
}

interface Request extends Options {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  path: string
  body?: unknown
}

/** A form with named fields; a list repeats its field, and fields without a value are left out. */
export function form(fields: Record<string, unknown> = {}) {
  const body = new URLSearchParams()
  for (const [name, value] of Object.entries(fields)) {
    for (const entry of Array.isArray(value) ? value : [value]) if (entry !== undefined && entry !== null) body.append(name, String(entry))
  }
  return body
}

const clientCredentials = `Basic ${btoa(`${settings.clientId}:${settings.clientSecret}`)}`

const travelsAsItIs = (body: unknown) =>
  body === undefined || [URLSearchParams, FormData, Blob].some((type) => body instanceof type)

function headersFor({ path, headers, accessToken, body }: Request) {
  const { 'content-type': type, authorization } = requestHeaders(path, { accessToken: accessToken ?? getter('common/access_token'), client: clientCredentials })
  const contentType = body instanceof URLSearchParams ? formType : travelsAsItIs(body) ? undefined : type ?? 'application/json'
  return { ...headers, ...(authorization && { authorization }), ...(contentType && { 'content-type': contentType }) }
}

/** Sends the request once. */
async function fetchReply<T>(request: Request): Promise<Reply<T>> {
  const { method, path, ids, params, body, keepalive } = request
  const filled = fillPath(path, ids)
  const address = isAbsolute(filled) ? filled : `${settings.apiAddress}/${filled.replace(/^\//, '')}`
  const query = form(params).toString()
  const response = await fetch(query ? `${address}?${query}` : address, {
    method,
    headers: headersFor(request),
    body: travelsAsItIs(body) ? body as BodyInit | undefined : JSON.stringify(body),
    keepalive,
  }).catch(() => undefined)
  const text = await response?.text().catch(() => undefined)
  if (!response || text === undefined) throw new RequestError(method, path)
  const reply = { status: response.status, data: parse(text) as T }
  if (response.ok) return reply
  throw new RequestError(method, path, reply)
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

// --- When the access token has run out ---

interface Outside {
  /** Empties the session and shows the sign-in page. */
  endSession: () => void
  signInToRealtime: (token: string) => void
}

let outside: Outside | undefined

/** Hands in what lies above this module. */
export function connectSession(given: Outside) {
  outside = given
}

/** The last renewal: a refusal of the old token may arrive when the new one is already there. */
let renewal = { of: '', into: '' }
let renewing: Promise<void> | undefined

/** Exchanges the refresh token for new tokens. Fails when the session is over, or can't be renewed now. */
async function renewTokens() {
  const sent = getter('common/refresh_token')
  // After a sign-out, or another sign-in, the outcome is nobody's any more.
  const isStillOurs = () => getter('common/refresh_token') === sent
  try {
    const { data } = await fetchReply<TokenResponse>({ method: 'POST', path: '/o/token/', body: form({ grant_type: 'refresh_token', refresh_token: sent }) })
    if (!isStillOurs()) throw new Error('The session has ended meanwhile')
    renewal = { of: getter('common/access_token'), into: data.access_token }
    dispatch('common/SET_ACCESS_TOKEN', [data.access_token, data.refresh_token, data.user_firebase_token])
    if (data.user_firebase_token) outside?.signInToRealtime(data.user_firebase_token)
  } catch (error) {
    logFailure(error)
    // Without an answer the connection is down: a half-finished test must not cost its session.
    if (refusal(error) && isStillOurs()) outside?.endSession()
    throw error
  } finally {
    renewing = undefined
  }
}

async function send<T>(request: Request): Promise<Reply<T>> {
  const sentWith = request.accessToken ?? getter('common/access_token')
  try {
    return await fetchReply<T>(request)
  } catch (error) {
    const isPasswordGrant = request.body instanceof URLSearchParams && request.body.get('grant_type') === 'password'
    if (refusal(error)?.status !== 401 || !meansSessionIsOver(request.path, isPasswordGrant)) throw error
    if (getter('common/webservice_token') || !getter('common/refresh_token')) {
      outside?.endSession()
      throw error
    }
    const token = getter('common/access_token')
    const isRenewed = sentWith === renewal.of && token === renewal.into
    // Somebody else has signed in meanwhile: their session must not carry it out.
    if (!isRenewed && sentWith !== token) throw error
    if (!isRenewed || renewing) await (renewing ??= renewTokens())
    return fetchReply<T>(request)
  }
}

/** The one way to the server. Paths are patterns: `$http.get('/a/:id/', { ids: { id } })`. */
export const $http = {
  get: <T = unknown>(path: string, options?: Options) => send<T>({ ...options, method: 'GET', path }),
  delete: <T = unknown>(path: string, options?: Options) => send<T>({ ...options, method: 'DELETE', path }),
  post: <T = unknown>(path: string, body?: unknown, options?: Options) => send<T>({ ...options, method: 'POST', path, body }),
  put: <T = unknown>(path: string, body?: unknown, options?: Options) => send<T>({ ...options, method: 'PUT', path, body }),
}
