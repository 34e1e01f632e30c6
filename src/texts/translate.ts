export type Translations = Readonly<Record<string, string>>
export type PlaceholderValues = Readonly<Record<string, string | number | null | undefined>>

/** Returns a property of a record, but no inherited ones such as `constructor`. */
const getOwn = <T>(record: Readonly<Record<string, T>>, name: string): T | undefined =>
  Object.hasOwn(record, name) ? record[name] : undefined

/**
 * Returns the message of a key with its placeholders filled in: "{count} of {total}" becomes "1 of 3". A string that isn't
 * a key, such as a title from the server, is returned unchanged, including any "|" and braces. `null` and `undefined` give
 * an empty string.
 */
export function translate(
  translations: Translations,
  key: string | null | undefined,
  values: PlaceholderValues = {},
): string {
  if (key === null || key === undefined) return ''
  const message = getOwn(translations, key)
  if (message === undefined) return String(key)
  const form = getSingularOrPlural(translations, key, message, values.count)
  return form.replace(/\{(\w+)\}/g, (_, name: string) => String(getOwn(values, name) ?? ''))
}

/**
 * Returns the singular or plural form. The plural is the second half of "Badge | Badges", or the message with the key
 * `${key}_plural`.
 */
function getSingularOrPlural(translations: Translations, key: string, message: string, count: unknown) {
  const needsPlural = typeof count === 'number' && (count === 0 || Math.abs(count) > 1)
  const [singular, plural] = message.split('|')
  if (plural !== undefined) return (needsPlural ? plural : singular!).trim()
  if (!needsPlural) return message
  return getOwn(translations, `${key}_plural`) ?? message
}
