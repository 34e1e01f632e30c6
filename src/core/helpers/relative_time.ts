/** The length of each unit in minutes. */
const unitLengths: [Intl.RelativeTimeFormatUnit, number][] = [
  ['year', 525_960],
  ['month', 43_830],
  ['day', 1440],
  ['hour', 60],
  ['minute', 1],
]

/** Cached formatters, because creating a formatter is slow on old phones. */
const formatters = new Map<string, Intl.RelativeTimeFormat>()
function getFormatter(locale: string | undefined, numeric: 'always' | 'auto') {
  const key = `${locale} ${numeric}`
  const formatter = formatters.get(key) ?? new Intl.RelativeTimeFormat(locale, { numeric })
  formatters.set(key, formatter)
  return formatter
}

/** Formats a number of minutes from now, such as "5 minutes ago" for -5, "in 2 hours" for 125, or "now" for 0. */
export function formatRelativeTime(minutes: number, locale: string | undefined) {
  const largestUnit = unitLengths.find(([, length]) => Math.abs(minutes) >= length)
  if (!largestUnit) return getFormatter(locale, 'auto').format(0, 'second')
  const [unit, length] = largestUnit
  return getFormatter(locale, 'always').format(Math.trunc(minutes / length), unit)
}
