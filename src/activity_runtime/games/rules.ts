import type { TextGameData } from '@/api/games'
import { $slugify } from '@/core/helpers/slug'

const anyOfHundred = () => Math.floor(Math.random() * 100)

/** Copies in a new order: every item draws a number, the highest comes first, and equal ones keep their places. */
export const shuffle = <T extends object>(items: readonly T[], draw = anyOfHundred): T[] =>
  items.map((item) => ({ item: { ...item }, drawn: draw() })).sort((one, other) => other.drawn - one.drawn).map(({ item }) => item)

/** Typed answers may differ in case, accents, blanks and punctuation. */
export const isSameAnswer = (expected: string, typed: string) => $slugify(expected.trim()) === $slugify(typed.trim())

/** Counts the right items. A round is won without errors, or within as many as its game allows; -1 and null allow none. */
export function countRight(items: { correct?: boolean }[], max_errors: number | null = 0) {
  const score = items.filter(({ correct }) => correct).length
  return { score, won: items.length - score <= Math.max(max_errors ?? 0, 0) }
}

/** The wrong pairs that a board bears. Here -1 and null allow any number. */
export const errorLimit = (max_errors: number | null) => (max_errors === null || max_errors < 0 ? Infinity : max_errors)

/** Red below half of the total, blue at half, green above. */
export function getSliderColor(score: number, total: number) {
  const half = Math.ceil(total / 2)
  return score < half ? 'negative' : score === half ? 'blue' : 'positive'
}

const gap = 'SPECIAL_WORD'

/** The missing words of a text. One that belongs to no gap could never be placed and would keep the round open. */
export const missingWords = ({ game_words_arr, game_options }: TextGameData) => game_options.filter(({ position }) => game_words_arr[position] === gap)

export const isGap = (entry: string) => entry === gap
