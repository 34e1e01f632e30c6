import { expect, it, vi } from 'vitest'
import { router } from '@/core/router'
import { dispatch, getter } from '@/core/state'
import { emptyUser, toUserDataPayload } from '@/core/state/modules/common'
import { allowVisitorsOnly } from './guards'

// Notifications need Quasar.
vi.mock('@/core/notify')

const getUserName = () => getter('common/full_name')

it.each([
  ['until the sign-in page has loaded', { render: () => null }, '', ''],
  ['until the sign-in page has failed to load', undefined, '', ''],
  ['if the user signs in again meanwhile', { render: () => null }, 'token', 'Ana'],
])('after a sign-out, the user data is kept %s', async (_, page, newToken, nameAtEnd) => {
  let finishLoading = () => {}
  const loading = new Promise<void>((resolve) => {
    finishLoading = resolve
  })
  const component = async () => {
    await loading
    return page ?? Promise.reject(new Error('offline'))
  }
  router.addRoute({ name: 'login', path: '/', beforeEnter: allowVisitorsOnly, component })
  dispatch('common/SET_USER_DATA', toUserDataPayload({ ...emptyUser, full_name: 'Ana' }))
  const navigation = router.push('/').catch(() => {})
  await new Promise((resolve) => setTimeout(resolve))
  // The previous page is still visible.
  expect(getUserName()).toBe('Ana')
  dispatch('common/SET_ACCESS_TOKEN', [newToken, '', ''])
  finishLoading()
  await navigation
  expect(getUserName()).toBe(nameAtEnd)
})

it('a visitor who opens the registration from a course in the public catalogue keeps the selected language', async () => {
  const component = { render: () => null }
  router.addRoute({ path: '/course', meta: { parent: 'portfolio' }, component })
  router.addRoute({ path: '/register', beforeEnter: allowVisitorsOnly, component })
  await router.push('/course')
  dispatch('common/SET_ACCESS_TOKEN', ['', '', ''])
  dispatch('common/SET_LANGUAGE', [3])
  await router.push('/register')
  expect(getter('common/id_user_language_selected')).toBe(3)
})
