import { expect, it } from 'vitest'
import { passwordRule } from './password_rule'

it.each([
  ['strong', 'aB3!aa', true],
  ['strong', 'aB3aaa', false],
  ['strong', 'aB3(aa', false],
  ['medium', 'aB3aaa', true],
  ['medium', 'ab3aaa', false],
  ['medium', 'aÉ3aaa', false],
  ['medium', 'aB3aa', false],
  [undefined, 'aaaaaa', true],
  ['weak', 'aaaaa', false],
])('a tenant with level %s and the password %s: %s', (level, password, accepted) => {
  expect(passwordRule(level).isValid(password)).toBe(accepted)
})
