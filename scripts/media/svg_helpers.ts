/** Functions that return SVG elements. */

type SvgMarkup = string

export const drawRectangle = (
  x: number,
  y: number,
  width: number,
  height: number,
  colour: string,
  cornerRadius = 0,
): SvgMarkup => `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${cornerRadius}" fill="${colour}"/>`

export const drawCircle = (x: number, y: number, radius: number, colour: string): SvgMarkup =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${colour}"/>`

export const drawShape = (path: string, colour: string): SvgMarkup => `<path d="${path}" fill="${colour}"/>`

export const drawLine = (path: string, colour: string, width: number, dashes = ''): SvgMarkup =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-dasharray="${dashes}" stroke-linecap="round" stroke-linejoin="round"/>`

/** Draws the first part of a line. If `progress` grows from 0 to 1, the line seems to be drawn with a pen. */
export const drawPartOfLine = (path: string, colour: string, width: number, progress: number): SvgMarkup =>
  progress === 0
    ? ''
    : drawLine(path, colour, width, '1 1').replace('<path', `<path pathLength="1" stroke-dashoffset="${1 - progress}"`)

/** Draws an SVG element for each item. */
export const drawEach = <const T>(items: readonly T[], drawItem: (item: T, index: number) => SvgMarkup): SvgMarkup =>
  items.map(drawItem).join('')

/** Moves, rotates and scales SVG elements. */
export const placeAt = (x: number, y: number, elements: SvgMarkup, { scale = 1, rotation = 0 } = {}): SvgMarkup =>
  `<g transform="translate(${x} ${y}) rotate(${rotation}) scale(${scale})">${elements}</g>`

/** Returns a complete SVG file. */
export const createSvg = (width: number, height: number, elements: SvgMarkup): SvgMarkup =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${elements}</svg>`

/** Returns a value that grows from 0 at `start` to 1 at `end`. The value grows slowly at the start and at the end. */
export const easeInOut = (time: number, start: number, end: number) => {
  const progress = Math.min(1, Math.max(0, (time - start) / (end - start)))
  return progress * progress * (3 - 2 * progress)
}
