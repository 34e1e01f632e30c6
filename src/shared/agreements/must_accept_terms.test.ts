import { expect, it } from 'vitest'
import type { RegistrationSettings } from '@/api/records'
import { dispatch } from '@/core/state'
import { emptyUser, toUserDataPayload } from '@/core/state/modules/common'
import { mustAcceptTerms } from './must_accept_terms'

it.each([
  ['have to accept the terms', true, null, true],
  ['who have accepted the terms aren’t asked again', true, '2024-03-04T12:00:00Z', false],
  ['of a company without terms aren’t asked', false, null, false],
])('users %s', (_, use_accept_terms, accept_terms_and_conditions, mustAccept) => {
  dispatch('params/SET_PARAMS', [[], [], { use_accept_terms } as RegistrationSettings, [], [], 0, []])
  dispatch('common/SET_USER_DATA', toUserDataPayload({ ...emptyUser, id: 7, accept_terms_and_conditions }))
  expect(mustAcceptTerms()).toBe(mustAccept)
})
