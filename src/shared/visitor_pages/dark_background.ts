/**
 * Whether a background is so dark that it needs light text. The background is a CSS colour or the
 * URL of an image. Images count as dark.
 */
export function isDarkBackground(colourOrImageUrl: string | undefined) {
  if (!colourOrImageUrl) return false
  const [red, green, blue] = parseColour(colourOrImageUrl)
  const brightness = Math.sqrt(0.299 * red ** 2 + 0.587 * green ** 2 + 0.114 * blue ** 2)
  return brightness <= 127.5
}

/** Returns red, green and blue (0 to 255). Returns black if the value isn't a valid colour. */
function parseColour(value: string): [red: number, green: number, blue: number] {
  if (value.startsWith('rgb')) {
    const parts = /^rgba?\((\d+),\s*(\d+),\s*(\d+)(?:,\s*\d*(?:\.\d+)?)?\)$/.exec(value)
    return parts ? [Number(parts[1]), Number(parts[2]), Number(parts[3])] : [0, 0, 0]
  }
  const hexDigits = value.length < 5 ? value.slice(1).replace(/./g, '$&$&') : value.slice(1)
  const number = /^[\da-f]+$/i.test(hexDigits) ? parseInt(hexDigits, 16) : 0
  return [(number >> 16) & 255, (number >> 8) & 255, number & 255]
}
