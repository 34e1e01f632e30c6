import { expect, it } from 'vitest'
import { getTextInLanguage } from './text_in_language'

it.each([
  [
    'the text in the user’s language',
    [
      [1, 'um'],
      [2, 'one'],
    ],
    'one',
  ],
  [
    'the text in the user’s language if language ids are strings',
    [
      ['1', 'um'],
      ['2', 'one'],
    ],
    'one',
  ],
  [
    'an empty text if there is one in the user’s language',
    [
      [1, 'um'],
      [2, ''],
    ],
    '',
  ],
  [
    'a text in another language if the user’s language is missing',
    [
      [1, ''],
      [2, null],
      [3, 'tres'],
    ],
    'tres',
  ],
  ['an empty string if there is no text at all', [[1, null]], ''],
] as const)('getTextInLanguage returns %s', (_, texts, expected) => {
  expect(
    getTextInLanguage(
      texts.map(([language, body]) => ({ language, body })),
      2,
    ),
  ).toBe(expected)
})
