import { expect, it } from 'vitest'
import type { LoginSettings } from '@/api/records'
import { dispatch } from '@/core/state'
import { isOwnReturn, signInAddress } from './programme_entry'

const addressAt = (oauth_url: string, slug = 'appvrx') => {
  const login = { oauth2: [{ slug, oauth_url, client_id: 'us', response_type: 'code', is_active: true }] } as LoginSettings
  dispatch('params/SET_PARAMS', [login, [], [], [], [], 0, []])
  return signInAddress()
}

it('sends nobody to a page that others can read along with, or that is no page', () => {
  for (const address of ['http://partner.example/', 'javascript:alert(1)', '/here/', '']) expect(addressAt(address), address).toBeUndefined()
  expect(addressAt('https://partner.example/', 'another')).toBeUndefined()
  expect(addressAt('http://localhost:4000/')).toMatch(/^http:\/\/localhost:4000\/\?/)
})

it('takes back only whom it has sent last', () => {
  sessionStorage.clear()
  expect(isOwnReturn({ code: 'c', state: null })).toBe(false)
  const [first, second] = [1, 2].map(() => new URL(addressAt('https://partner.example/in')!).searchParams)
  expect([...first!.keys()]).toEqual(['client_id', 'response_type', 'redirect_uri', 'state'])
  expect(first!.get('redirect_uri')).toBe(`${location.protocol}//${location.host}/#/ovrix-first-access/`)
  const states = [first!.get('state'), second!.get('state'), null, '']
  expect(states.map((state) => isOwnReturn({ code: 'c', state }))).toEqual([false, true, false, false])
  expect(isOwnReturn({ state: second!.get('state') })).toBe(false)
})
