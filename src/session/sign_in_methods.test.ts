import { expect, it, vi } from 'vitest'
import type { RouteLocationNormalized } from 'vue-router'
import { dispatch } from '@/core/state'
import { signInWithTokenFromLink } from './sign_in_methods'

const exchangePartnerToken = vi.hoisted(() => vi.fn(() => Promise.reject(new Error('offline'))))
vi.mock('@/api/session', () => ({ exchangePartnerToken }))
vi.mock('@/core/loading_overlay', () => ({ withLoadingOverlay: (work: () => unknown) => work() }))
vi.mock('@/core/notify')
vi.mock('@/core/reporting/log_error')

it('after a failed sign-in with a link, its token can’t sign in the next user of the device', async () => {
  const route = { name: 'login', query: {}, params: {} } as RouteLocationNormalized
  dispatch('redirect/SET_TOKEN', ['anas-token'])
  await signInWithTokenFromLink(route)
  await signInWithTokenFromLink(route)
  expect(exchangePartnerToken.mock.calls).toEqual([['anas-token']])
})
