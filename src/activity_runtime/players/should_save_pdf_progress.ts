/** Whether to save the user's progress on this page of a PDF file. In long files, it is saved only about five times. */
export function shouldSavePdfProgress(page: number, totalPages: number) {
  if (totalPages <= 5) return true
  const pagesPerFifth = Math.ceil(totalPages / 5)
  return page === totalPages || (page % pagesPerFifth === 0 && page <= 4 * pagesPerFifth)
}
