import { expect, test } from 'vitest'
import { getSliderColor, isSameAnswer, isWithinErrors, missingWords, shuffle } from './rules'

test.each([
  ['São Paulo', '  SAO   PAULO ', true],
  ['São Paulo', 'são-paulo!', true],
  ['São Paulo', 'São Paul', false],
  ['15', '1.5', true],
  ['one', '   ', false],
])('"%s" answered by "%s": %s', (expected, typed, isSame) => {
  expect(isSameAnswer(expected, typed)).toBe(isSame)
})

test.each([[0, -1, true], [1, -1, false], [0, null, true], [1, null, false], [1, 0, false], [2, 2, true], [3, 2, false]])('%d errors where %s are allowed: %s', (errors, limit, isWithin) => {
  expect(isWithinErrors(errors, limit)).toBe(isWithin)
})

test.each([[1, ['negative', 'blue']], [2, ['negative', 'blue', 'positive']], [3, ['negative', 'negative', 'blue', 'positive']]])('the slider of %d items', (total, colours) => {
  expect(colours.map((_, score) => getSliderColor(score, total))).toEqual(colours)
  expect(getSliderColor(-1, total)).toBe('negative')
})

test('the highest draw comes first, and equal draws keep their order', () => {
  const draws = [5, 90, 5, 40]
  expect(shuffle(['a', 'b', 'c', 'd'], () => draws.shift()!)).toEqual(['b', 'd', 'a', 'c'])
})

test('a word without a gap of its own is left out: it would keep the round open for ever', () => {
  const game_options = [{ position: 1, text: 'sea' }, { position: 0, text: 'sky' }]
  expect(missingWords({ game_words_arr: ['The', 'SPECIAL_WORD'], game_options, word_slot: '__' })).toEqual([game_options[0]])
})
