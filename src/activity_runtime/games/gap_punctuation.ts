// The server sends the text of a game as a list of words. It doesn't say whether there is a space before or after a gap. So
// the characters next to the gap decide.

const joinPatterns = (patterns: RegExp[]) => patterns.map(({ source }) => source).join('|')

/** Characters that belong to the gap before them. */
const charactersAfterGap = [
  // Closing punctuation
  /[\p{Pe}\p{Pf}.,:;!?…%]/u,
  // A closing quote: no word follows directly.
  /"(?![\p{L}\p{N}\p{Ps}\p{Pi}¿¡])/u,
  // "'s" or "'ll", but not the start of "'a'" or "'quoted'"
  /'(?!\p{L}{3}|\p{L}*')/u,
  // The end of a word, such as "-up", "/or" or "@example.com"
  /-(?=\p{L})|[/@](?=[\p{L}\p{N}])/u,
]
/**
 * Also matches the rest of the word, unless the word is long, such as the end of a URL: a long word may need a new line. In
 * French, there may be a space before the punctuation.
 */
const afterGapPattern = new RegExp(`^[^\\S\\n]*(?:${joinPatterns(charactersAfterGap)})(?:\\S{0,8}(?!\\S))?`, 'u')

/** Characters that belong to the gap after them. */
const charactersBeforeGap = [
  // Opening punctuation
  /[\p{Ps}\p{Pi}¿¡"']+/u,
  // French words such as "l’" and "qu’"
  /[\p{Ps}\p{Pi}"]*(?:\p{L}|\p{L}*qu)['’]/u,
  // The start of a word, such as "self-", but not the number "1-" of a list item. A long word, such as the start of a URL,
  // may need its own line.
  /\S{0,7}\p{L}-|\S{1,8}[/@]/u,
]
const beforeGapPattern = new RegExp(`(?:^|\\s)(${joinPatterns(charactersBeforeGap)})$`, 'iu')

/** Splits the text between two gaps into the parts that belong to a gap, and the rest. */
export function splitTextBetweenGaps(
  text: string,
  { isAfterGap, isBeforeGap }: { isAfterGap: boolean; isBeforeGap: boolean },
) {
  const afterGap = isAfterGap ? (afterGapPattern.exec(text)?.[0] ?? '') : ''
  const rest = text.slice(afterGap.length)
  const beforeGap = isBeforeGap ? (beforeGapPattern.exec(rest)?.[1] ?? '') : ''
  return { afterGap, text: rest.slice(0, rest.length - beforeGap.length), beforeGap }
}
