import { expect, it } from 'vitest'
import { splitTextBetweenGaps } from './gap_punctuation'

it.each([
  // The parts before and after "|" belong to the gaps.
  [', then', ',| then|'],
  ['.” (', '.”| |('],
  ['’s colleague and the', '’s| colleague and the|'],
  ["'t “l’", "'t| |“l’"],
  ["'quoted' text", "|'quoted' text|"],
  ["'a' or 'b'", "|'a' or 'b'|"],
  ['"¿Quién? R$', '|"¿Quién? R$|'],
  ['@example.com. 2-', '@|example.com. 2-|'],
  ['-5 and self-', '|-5 and |self-'],
  ['.example.com/courses', '.|example.com/courses|'],
  [': https://example.com/', ':| https://example.com/|'],
  [' ? Parce qu’', ' ?| Parce |qu’'],
  ['. Qu’', '.| |Qu’'],
  ['/or 7/8', '/or| 7/8|'],
  ['– or –', '|– or –|'],
  ['"quoted" or "', '|"quoted" or |"'],
  ['" is from the workers’', '"| is from the workers’|'],
  ['(see above). ¿', '|(see above). |¿'],
])('the text "%s" between two gaps is split into "%s"', (text, parts) => {
  const { afterGap, text: rest, beforeGap } = splitTextBetweenGaps(text, { isAfterGap: true, isBeforeGap: true })
  expect([afterGap, rest, beforeGap].join('|')).toBe(parts)
})
