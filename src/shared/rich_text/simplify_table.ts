const blocks = 'p, div, ul, ol, li, h1, h2, h3, h4, h5, h6, blockquote, pre, section, article, dl, dt, dd, hr, figure, figcaption, center, address, main, header, footer, aside, nav, form, fieldset, details, summary'

function elementWith(name: string, content: Iterable<ChildNode> = []) {
  const element = document.createElement(name)
  element.append(...content)
  return element
}

/**
 * Makes of a pasted table one that the texts can hold: with headings only in its first row, nothing over several cells,
 * and one line in each. Others would be torn apart, or lose a column on their way to the readers.
 */
export function simplifyTable(table: HTMLTableElement) {
  const rows = [...table.rows]
  const cells = rows.flatMap((row) => [...row.cells])
  // It only gives a page its shape.
  if (cells.length < 2 || table.querySelector('table')) return table.replaceWith(...cells.map((cell) => elementWith('div', cell.childNodes)))

  // Who writes "over all columns" often writes a hundred.
  const width = Math.max(...rows.map(({ cells }) => (cells.length > 1 ? [...cells].reduce((sum, { colSpan }) => sum + colSpan, 0) : 1)))
  const grid = rows.map((): Element[] => [])
  rows.forEach((row, y) => {
    const line = grid[y]!
    for (const cell of row.cells) {
      for (const block of cell.querySelectorAll(blocks)) block.replaceWith(' ', ...block.childNodes, ' ')
      let x = 0
      while (line[x]) x++
      for (const covered of grid.slice(y, y + (cell.rowSpan || rows.length))) {
        for (let column = x; column < x + Math.min(cell.colSpan, width); column++) covered[column] = elementWith('td')
      }
      line[x]!.append(...cell.childNodes)
    }
  })
  // The editor would put what a row lacks before its first cell, and refuse a table with an empty row.
  const length = Math.max(...grid.map((line) => line.length))
  rows.forEach((row, y) => {
    if (grid[y]!.length) row.replaceChildren(...Array.from({ length }, (_, x) => grid[y]![x] ?? elementWith('td')))
    else row.remove()
  })
}
