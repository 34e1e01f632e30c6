const normalise = (text: string) =>
  text
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    // iPhones type "l’œuvre", and most other keyboards "l'oeuvre".
    .replaceAll('’', "'")
    .replaceAll('œ', 'oe')

/**
 * Whether the text contains the search text, ignoring case and accents: "niteroi" finds "Niterói". Also ignores the space that
 * phone keyboards add after a suggested word.
 */
export const matchesSearch = (text: string, searchText: string) =>
  normalise(text).includes(normalise(searchText.trim()))
