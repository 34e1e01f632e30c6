import axios, { type AxiosError, type AxiosRequestConfig, type InternalAxiosRequestConfig } from 'axios'
import { logFailure } from '../reporting/log_failure'
import { settings } from '../settings'
import { dispatch, getter } from '../state'
import { fillPath, type Ids, isAbsolute } from './address'
import { formType, meansSessionIsOver, requestHeaders } from './authorization'

declare module 'axios' {
  interface AxiosRequestConfig {
    /** Values for the `:name` segments of the path. */
    ids?: Ids
    /** The path as written, without its values: what failure reports may name. */
    pattern?: string
    /** The body as the caller gave it; it travels again when the request is repeated. */
    body?: unknown
    repeated?: boolean
    /** A token that is still to be confirmed; without it the session's own is sent. */
    accessToken?: string
  }
}

export interface TokenResponse {
  access_token: string
  refresh_token: string
  user_firebase_token: string
}

const clientCredentials = `Basic ${btoa(`${settings.clientId}:${settings.clientSecret}`)}`

/** The one way to the server. Paths are patterns: `$http.get('/a/:id/', { ids: { id } })`. */
export const $http = axios.create({ baseURL: settings.apiAddress, timeout: 0 })

/** A form with named fields; a list repeats its field, and fields without a value are left out. */
export function form(fields: Record<string, unknown> = {}) {
  const body = new URLSearchParams()
  for (const [name, value] of Object.entries(fields)) {
    for (const entry of Array.isArray(value) ? value : [value]) if (entry !== undefined && entry !== null) body.append(name, String(entry))
  }
  return body
}

/** Queries repeat a key for each element of a list. */
$http.defaults.paramsSerializer = { serialize: (params) => form(params).toString() }

$http.interceptors.request.use((config) => {
  if (!config.repeated) {
    config.body = config.data
    config.pattern = config.url ?? ''
    if (config.ids) config.url = fillPath(config.pattern, config.ids)
  }
  const address = config.url ?? ''
  if (isAbsolute(address)) return config
  config.headers.delete('authorization')
  config.headers.set(requestHeaders(address, { accessToken: config.accessToken ?? getter('common/access_token'), client: clientCredentials }))
  if (config.data instanceof URLSearchParams) config.headers.set('content-type', formType)
  if (config.data instanceof FormData) config.headers.delete('content-type')
  return config
})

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

interface Waiting {
  config: InternalAxiosRequestConfig
  resolve: (answer: unknown) => void
  reject: (error: unknown) => void
}

let waiting: Waiting[] = []
let refreshing = false
/** The last renewal: a refusal of the old token may arrive when the new one is already there. */
let renewal = { of: '', into: '' }

const repeat = (config: InternalAxiosRequestConfig) => $http.request({ ...config, data: config.body, repeated: true } as AxiosRequestConfig)

async function refreshTokens() {
  const sent = getter('common/refresh_token')
  // After a sign-out, or another sign-in, the outcome is nobody's any more.
  const isStillOurs = () => getter('common/refresh_token') === sent
  let failure: unknown = new Error('The session has ended meanwhile')
  let renewed = false
  try {
    const { data } = await $http.post<TokenResponse>('/o/token/', form({ grant_type: 'refresh_token', refresh_token: sent }))
    if (isStillOurs()) {
      renewal = { of: getter('common/access_token'), into: data.access_token }
      dispatch('common/SET_ACCESS_TOKEN', [data.access_token, data.refresh_token, data.user_firebase_token])
      renewed = true
      if (data.user_firebase_token) outside?.signInToRealtime(data.user_firebase_token)
    }
  } catch (error) {
    failure = error
    logFailure(error)
    // Without an answer the connection is down: a half-finished test must not cost its session.
    if ((error as AxiosError).response && isStillOurs()) outside?.endSession()
  }
  refreshing = false
  const settled = waiting
  waiting = []
  for (const { config, resolve, reject } of settled) {
    if (renewed) repeat(config).then(resolve, reject)
    else reject(failure)
  }
}

$http.interceptors.response.use(undefined, (error: AxiosError) => {
  const { config, response } = error
  const body = config?.body instanceof URLSearchParams ? config.body : undefined
  const isRefresh = body?.get('grant_type') === 'refresh_token'
  const isPasswordGrant = body?.get('grant_type') === 'password'
  if (!config || response?.status !== 401 || config.repeated || isRefresh || !meansSessionIsOver(config.url ?? '', isPasswordGrant)) throw error
  if (getter('common/webservice_token') || !getter('common/refresh_token')) {
    outside?.endSession()
    throw error
  }
  const sentWith = config.headers.get('authorization')
  const token = getter('common/access_token')
  const isRenewed = sentWith === `Bearer ${renewal.of}` && token === renewal.into
  // Somebody else has signed in meanwhile: their session must not carry it out.
  if (!isRenewed && sentWith !== `Bearer ${token}`) throw error
  if (isRenewed && !refreshing) return repeat(config)
  return new Promise((resolve, reject) => {
    waiting.push({ config, resolve, reject })
    if (refreshing) return
    refreshing = true
    void refreshTokens()
  })
})
