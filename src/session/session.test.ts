import { expect, it } from 'vitest'
import { dispatch, getter } from '@/core/state'
import { clearSession } from './clear_session'

it('leaves nothing of a partner’s session to the next', () => {
  dispatch('common/SET_ACCESS_TOKEN', ['a', 'b', 'c'])
  dispatch('common/SET_WEBSERVICE_TOKEN', ['code'])
  clearSession()
  expect([getter('common/access_token'), getter('common/webservice_token')]).toEqual(['', ''])
})
