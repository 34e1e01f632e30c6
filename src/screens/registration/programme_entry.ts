import { uid } from 'quasar'
import type { LocationQuery } from 'vue-router'
import { form } from '@/core/http'
import { parseAddress } from '@/core/helpers/parse_address'
import { getter } from '@/core/state'

// The way to the partner that signs the programme's users in, and back. Only who was sent there by this browser comes back.

const keptState = 'partner_oauth_state'

export const programmeEntry = () => getter('params/oauth2')?.find(({ slug }) => slug === 'appvrx')

/** The demo academy has no certificate. */
function isSafe(address: string) {
  const { protocol, hostname } = parseAddress(address) ?? {}
  return protocol === 'https:' || (protocol === 'http:' && hostname === 'localhost')
}

/** Where the browser goes to sign in; each time with another state. Nothing where the firm has no such partner. Throws where the browser stores nothing. */
export function signInAddress() {
  const { oauth_url = '', client_id, response_type } = programmeEntry() ?? {}
  if (!isSafe(oauth_url)) return undefined
  const state = uid()
  sessionStorage.setItem(keptState, state)
  const { protocol, host } = window.location
  return `${oauth_url}?${form({ client_id, response_type, redirect_uri: `${protocol}//${host}/#/ovrix-first-access/`, state })}`
}

/** A code with another state, or none, may be somebody else's. */
export function isOwnReturn({ code, state }: LocationQuery) {
  try {
    return Boolean(code && state) && state === sessionStorage.getItem(keptState)
  } catch {
    return false
  }
}
