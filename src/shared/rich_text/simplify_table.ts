/** Block elements, which a table cell in Markdown can't contain. */
const blockElements =
  'p, div, ul, ol, li, h1, h2, h3, h4, h5, h6, blockquote, pre, section, article, dl, dt, dd, hr, figure, figcaption, center, address, main, header, footer, aside, nav, form, fieldset, details, summary'

function createElement(name: string, content: Iterable<ChildNode> = []) {
  const element = document.createElement(name)
  element.append(...content)
  return element
}

/**
 * Simplifies a pasted table for Markdown: header cells only in the first row, no merged cells, and
 * one line of text per cell. Without this, the editor would split the table or lose a column.
 */
export function simplifyTableForMarkdown(table: HTMLTableElement) {
  const rows = [...table.rows]
  const cells = rows.flatMap((row) => [...row.cells])
  // A table with a single cell, or with other tables inside, is only used for layout. So keep only
  // the contents of its cells.
  if (cells.length < 2 || table.querySelector('table'))
    return table.replaceWith(...cells.map((cell) => createElement('div', cell.childNodes)))

  // Some authors write colspan="100" for "all columns". So first find the real number of columns,
  // and limit `colSpan` to it.
  const countColumns = ({ cells }: HTMLTableRowElement) =>
    cells.length > 1 ? [...cells].reduce((sum, { colSpan }) => sum + colSpan, 0) : 1
  const columnCount = Math.max(...rows.map(countColumns))
  /** The new cells of each row. A merged cell becomes a cell with its content, followed by empty cells. */
  const newRows = rows.map((): Element[] => [])
  rows.forEach((row, rowIndex) => {
    const newCells = newRows[rowIndex]!
    for (const cell of row.cells) {
      for (const block of cell.querySelectorAll(blockElements)) block.replaceWith(' ', ...block.childNodes, ' ')
      // Skip columns that are covered by merged cells of the rows above.
      let firstColumn = 0
      while (newCells[firstColumn]) firstColumn++
      const endColumn = firstColumn + Math.min(cell.colSpan, columnCount)
      const coveredRows = newRows.slice(rowIndex, rowIndex + (cell.rowSpan || rows.length))
      for (const coveredRow of coveredRows) {
        for (let column = firstColumn; column < endColumn; column++) coveredRow[column] = createElement('td')
      }
      newCells[firstColumn]!.append(...cell.childNodes)
    }
  })
  // Add missing cells at the end of short rows, because the editor would add them at the start.
  // Remove rows without cells, because the editor rejects tables with empty rows.
  const length = Math.max(...newRows.map((newCells) => newCells.length))
  rows.forEach((row, rowIndex) => {
    const newCells = newRows[rowIndex]!
    if (newCells.length)
      row.replaceChildren(...Array.from({ length }, (_, column) => newCells[column] ?? createElement('td')))
    else row.remove()
  })
}
