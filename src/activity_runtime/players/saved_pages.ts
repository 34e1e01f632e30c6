/** Which pages of a deck are reported as they are read: the fifths and the last; of a short one all. */
export function isSavedPage(page: number, total: number) {
  if (total <= 5) return true
  const fifth = Math.ceil(total / 5)
  return page === total || (page % fifth === 0 && page <= 4 * fifth)
}
