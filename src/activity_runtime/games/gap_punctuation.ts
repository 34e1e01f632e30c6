// The server sends the text of a game as a list of words. It doesn't say whether there is a space before or after a gap. So
// the characters next to the gap decide.

/**
 * The start of a text that belongs to the gap before it, up to the next space. That is closing punctuation, such as ".",
 * "’s" or " ?" (in French), or the end of a compound word, such as "-up" or "/or".
 */
const textAfterGap = /^[^\S\n]*(?:[\p{Pe}\p{Pf}.,:;!?…%]|"(?![\p{L}\p{N}])|'(?!\p{L}{3})|[-/](?=[\p{L}\p{N}]))\S*/u

/** The end of a text that belongs to the gap after it: opening punctuation, and French words such as "l’" and "qu’". */
const textBeforeGap = /(?:^|\s)([\p{Ps}\p{Pi}¿¡"']*(?:(?:\p{L}|\p{L}*qu)['’])?)$/u

/** Splits the text between two gaps into the parts that belong to a gap, and the rest. */
export function splitTextBetweenGaps(text: string, { isAfterGap = false, isBeforeGap = false }) {
  const afterGap = (isAfterGap && textAfterGap.exec(text)?.[0]) || ''
  const rest = text.slice(afterGap.length)
  const beforeGap = (isBeforeGap && textBeforeGap.exec(rest)?.[1]) || ''
  return { afterGap, text: rest.slice(0, rest.length - beforeGap.length), beforeGap }
}
