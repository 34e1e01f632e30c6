/** A long file is divided into this many parts of the same length. */
const partCount = 5

/**
 * Whether to save the user's progress on this page of a PDF file. In short files, each page is saved.
 * In long files, only the last page of each part is saved: of 12 pages, the pages 3, 6, 9 and 12.
 */
export function shouldSavePdfProgress(page: number, totalPages: number) {
  if (totalPages <= partCount) return true
  const pagesPerPart = Math.ceil(totalPages / partCount)
  return page === totalPages || (page < totalPages && page % pagesPerPart === 0)
}
