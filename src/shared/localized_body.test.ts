import { expect, it } from 'vitest'
import { localizedBody } from './localized_body'

it.each([
  ['the own language', [[1, 'um'], [2, 'one']], 'one'],
  ['the own language, with its id as a text', [['1', 'um'], ['2', 'one']], 'one'],
  ['an empty text in the own language counts', [[1, 'um'], [2, '']], ''],
  ['a missing text gives another language', [[1, ''], [2, null], [3, 'tres']], 'tres'],
  ['no text at all', [[1, null]], ''],
] as const)('%s', (_, texts, expected) => {
  expect(localizedBody(texts.map(([language, body]) => ({ language, body })), 2)).toBe(expected)
})
