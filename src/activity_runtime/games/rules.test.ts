import { expect, test } from 'vitest'
import { countRight, errorLimit, getSliderColor, isSameAnswer, missingWords, shuffle } from './rules'

test.each([
  ['São Paulo', '  SAO   PAULO ', true],
  ['São Paulo', 'são-paulo!', true],
  ['São Paulo', 'São Paul', false],
  ['15', '1.5', true],
  ['one', '   ', false],
])('"%s" answered by "%s": %s', (expected, typed, isSame) => {
  expect(isSameAnswer(expected, typed)).toBe(isSame)
})

test.each([[0, -1, true], [1, -1, false], [0, null, true], [1, null, false], [1, 0, false], [2, 2, true], [3, 2, false]])('a round with %d errors where %s are allowed is won: %s', (errors, limit, won) => {
  expect(countRight([{ correct: true }, ...Array(errors).fill({})], limit)).toEqual({ score: 1, won })
})

test('pairs may be missed any number of times, unless there is a limit', () => {
  expect([null, -1, 0, 2].map(errorLimit)).toEqual([Infinity, Infinity, 0, 2])
})

test.each([[1, ['negative', 'blue']], [2, ['negative', 'blue', 'positive']], [3, ['negative', 'negative', 'blue', 'positive']]])('the slider of %d items', (total, colours) => {
  expect(colours.map((_, score) => getSliderColor(score, total))).toEqual(colours)
  expect(getSliderColor(-1, total)).toBe('negative')
})

test('the highest draw comes first, and equal draws keep their order', () => {
  const draws = [5, 90, 5, 40]
  const items = ['a', 'b', 'c', 'd'].map((name) => ({ name }))
  expect(shuffle(items, () => draws.shift()!).map(({ name }) => name)).toEqual(['b', 'd', 'a', 'c'])
})

test('a word without a gap of its own is left out: it would keep the round open for ever', () => {
  const game_options = [{ position: 1, text: 'sea' }, { position: 0, text: 'sky' }]
  expect(missingWords({ game_words_arr: ['The', 'SPECIAL_WORD'], game_options, word_slot: '__' })).toEqual([game_options[0]])
})
