// Each run of one class becomes one letter, so "ãã" gives "a", while "aã" gives "aa".
const letters: [RegExp, string][] = [
  [/[àáâãäåª]+/g, 'a'],
  [/[èéêë]+/g, 'e'],
  [/[ìíîï]+/g, 'i'],
  [/[òóôõöº]+/g, 'o'],
  [/[ùúûü]+/g, 'u'],
  [/[ýÿ]+/g, 'y'],
  [/ñ+/g, 'n'],
  [/ç+/g, 'c'],
  [/ß+/g, 'ss'],
  [/æ+/g, 'ae'],
  [/[øœ]+/g, 'oe'],
  [/%+/g, 'pct'],
  [/\s+/g, '-'],
  [/[^a-z0-9_-]/g, ''],
  [/-{2,}/g, '-'],
  [/^-+|-+$/g, ''],
]

/** A text in plain lower-case letters. Games compare typed answers by it. */
export const $slugify = (value: unknown) =>
  letters.reduce((text, [run, replacement]) => text.replace(run, replacement), String(value).toLowerCase())
