import type { RouteLocationNormalized } from 'vue-router'
import { exchangeAccessToken, exchangePartnerToken } from '@/api/session'
import type { TokenResponse } from '@/core/http'
import { dispatch, getter } from '@/core/state'

/**
 * The exchange for a session when the address carries a token, or when a link to a closed page brought one.
 * The saved token is taken, not read: after a failure it must not sign anybody in later.
 */
export function tokenExchange({ name, query, params }: RouteLocationNormalized): (() => Promise<TokenResponse>) | undefined {
  if (name === 'login_redirect_v2') return query.at ? () => exchangeAccessToken(String(query.at)) : undefined
  const token = name === 'webservice-login' ? String(params.token) : getter('redirect/token')
  dispatch('redirect/SET_TOKEN', [''])
  return token ? () => exchangePartnerToken(token) : undefined
}
