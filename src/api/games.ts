import type { Id } from './records'
import type { CourseIds } from './courses'
import type { Delivery } from './delivery'
import { endpoint } from './endpoints'

// A game's data stands as JSON text in the `params` of its activity.

/** A text in reading order with "SPECIAL_WORD" where a word is missing. */
export interface TextGameData {
  game_words_arr: string[]
  /** The missing words; `position` is the index of the gap. */
  game_options: { position: number; text: string }[]
  /** What an empty gap shows, or how wide it is. */
  word_slot: string
}

export interface FindThePairsData {
  options: { questions: { value: string }[]; answers: { value: string }[] }
  words: { question: string; answer: string }[]
  /** Wrong pairs that a round bears; -1 or null for any number. */
  max_errors: number | null
}

export interface FlashcardsData {
  images: { description: string; image_link: string; answer: string; tip: string }[]
}

export interface ThisOrThatData {
  /** `correct_choice` is 1 for `this` and 2 for `that`. */
  options: { question: string; this: { text: string }; that: { text: string }; correct_choice: 1 | 2 }[]
}

export interface TrueOrFalseData {
  options: { question: { text: string }; correct_choice: 0 | 1 }[]
  /** Wrong cards that a won round may have; -1 for none. */
  max_errors: number
}

export interface EnigmaData {
  options: { tips: { label: string }[]; alternatives: { label: string; value: Id }[]; correct_choice: Id; selected?: Id | null }[]
  /** Wrong riddles that a won round may have; -1 or null for none. */
  max_errors: number | null
}

export const playedAs = { won: 1, forfeited: 3 } as const

/** The server learns only how a game ended; it was judged here. */
export const gameResult = (ids: CourseIds & { item_id: Id }, status: (typeof playedAs)[keyof typeof playedAs]): Delivery =>
  ({ path: endpoint('game', 'save', ids), ids, fields: { status }, as: 'json' })
