/**
 * Whether a background is so dark that it needs light text. The background is a CSS colour or the
 * URL of an image. Images count as dark.
 */
export function isDarkBackground(colourOrImageUrl: string | undefined) {
  if (!colourOrImageUrl) return false
  const colour = colourOrImageUrl.startsWith('rgb')
    ? parseRgbColour(colourOrImageUrl)
    : parseHexColour(colourOrImageUrl)
  return getBrightness(colour ?? black) <= maxBrightness / 2
}

/** Red, green and blue, from 0 to 255. */
type Colour = [red: number, green: number, blue: number]

const black: Colour = [0, 0, 0]
const maxBrightness = 255

/** Returns how bright a colour looks. Green looks brighter than red, and red brighter than blue. */
const getBrightness = ([red, green, blue]: Colour) =>
  Math.sqrt(0.299 * red ** 2 + 0.587 * green ** 2 + 0.114 * blue ** 2)

/** Parses a colour such as "rgb(40, 40, 40)" or "rgba(40, 40, 40, 0.5)". */
function parseRgbColour(value: string): Colour | undefined {
  const parts = /^rgba?\((\d+),\s*(\d+),\s*(\d+)(?:,\s*\d*(?:\.\d+)?)?\)$/.exec(value)
  return parts ? [Number(parts[1]), Number(parts[2]), Number(parts[3])] : undefined
}

/** Parses a colour such as "#1e1e1e" or "#fff". */
function parseHexColour(value: string): Colour | undefined {
  const digits = value.slice(1)
  const isShort = digits.length < 4
  const allDigits = isShort ? digits.replace(/./g, '$&$&') : digits
  if (!/^[\da-f]+$/i.test(allDigits)) return undefined
  const number = parseInt(allDigits, 16)
  return [(number >> 16) & 255, (number >> 8) & 255, number & 255]
}
