import { expect, it } from 'vitest'
import { dispatch } from '@/core/state'
import type { LoginSettings } from '@/api/records'
import { signUpRoutes } from './sign_up_routes'

it.each([
  [{ user_register: true }, [], ['register']],
  [{ user_register: true }, ['academiazestrel'], ['register-zestrel']],
  [{ user_register: true }, ['ovrixwebinar'], []],
  [{ user_pre_register: true }, ['academiazestrel', 'academiaquinlock'], ['register', 'register-zestrel', 'register-quinlock']],
  [{}, [], []],
])('with %j and the partners %j visitors may go to %j', (login, partners, routes) => {
  const oauth2 = [...partners.map((slug) => ({ slug, is_active: true, oauth_url: '' })), { slug: 'academiaquinlock', is_active: false, oauth_url: '' }]
  dispatch('params/SET_PARAMS', [{ ...login, oauth2 } as LoginSettings, [], [], [], [], 0, []])
  expect(signUpRoutes()).toEqual(routes)
})
