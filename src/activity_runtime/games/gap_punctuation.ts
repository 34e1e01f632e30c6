// The server sends the text of a game as a list of words. It doesn't say whether there is a space before or after a gap. So
// the characters next to the gap decide.

/**
 * The start of a text that belongs to the gap before it, up to the next space:
 * - closing punctuation, such as "." or " ?" (in French). A '"' is a closing quote unless a letter or number follows.
 * - the end of a word, such as "'s", "-up" or "/or". But a "'" before three letters is an opening quote.
 */
const afterGapPattern = /^[^\S\n]*(?:[\p{Pe}\p{Pf}.,:;!?…%]|"(?![\p{L}\p{N}])|'(?!\p{L}{3})|[-/](?=[\p{L}\p{N}]))\S*/u

/** The end of a text that belongs to the gap after it: opening punctuation, and French words such as "l’" and "Qu’". */
const beforeGapPattern = /(?:^|\s)([\p{Ps}\p{Pi}¿¡"']*(?:(?:\p{L}|\p{L}*qu)['’])?)$/iu

/** Splits the text between two gaps into the parts that belong to a gap, and the rest. */
export function splitTextBetweenGaps(
  text: string,
  { isAfterGap, isBeforeGap }: Record<'isAfterGap' | 'isBeforeGap', boolean>,
) {
  const afterGap = isAfterGap ? (afterGapPattern.exec(text)?.[0] ?? '') : ''
  const rest = text.slice(afterGap.length)
  const beforeGap = isBeforeGap ? (beforeGapPattern.exec(rest)?.[1] ?? '') : ''
  return { afterGap, text: rest.slice(0, rest.length - beforeGap.length), beforeGap }
}
