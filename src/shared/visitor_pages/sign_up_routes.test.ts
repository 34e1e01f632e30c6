import { expect, it } from 'vitest'
import { dispatch } from '@/core/state'
import type { LoginSettings } from '@/api/records'
import { visitorRoutes } from '@/routes/visitor_routes'
import { getSignUpRouteNames } from './sign_up_routes'

it.each([
  [{ user_register: true }, [], ['register']],
  [{ user_register: true }, ['academiazestrel'], ['register-zestrel']],
  [{ user_register: true }, ['ovrixwebinar'], []],
  [
    { user_pre_register: true },
    ['academiazestrel', 'academiaquinlock'],
    ['register', 'register-zestrel', 'register-quinlock'],
  ],
  [{}, [], []],
])('with the settings %j and the partners %j, visitors can register on the pages %j', (login, partners, routes) => {
  const oauth2 = [
    ...partners.map((slug) => ({ slug, is_active: true, oauth_url: '' })),
    { slug: 'academiaquinlock', is_active: false, oauth_url: '' },
  ]
  dispatch('params/SET_PARAMS', [{ ...login, oauth2 } as LoginSettings, [], [], [], [], 0, []])
  expect(getSignUpRouteNames()).toEqual(routes)
})

it.each(['academiazestrel', 'academiaquinlock'])('visitors from %s register with this partner', (partner) => {
  dispatch('params/SET_PARAMS', [
    { oauth2: [{ slug: partner, is_active: true }] } as LoginSettings,
    [],
    [],
    [],
    [],
    0,
    [],
  ])
  const [routeName] = getSignUpRouteNames()
  const route = visitorRoutes.flatMap(({ routes }) => [...routes]).find(({ name }) => name === routeName)
  expect(route).toMatchObject({ props: { partner } })
})
