export type Messages = Readonly<Record<string, string>>
export type Values = Readonly<Record<string, string | number | null | undefined>>

const own = <T>(table: Readonly<Record<string, T>>, name: string): T | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined

const isPlural = (count: number) => count === 0 || Math.abs(count) > 1

/** The form for a count: the second half of "one | many", or the entry of the key's `_plural` twin. */
function chooseForm(messages: Messages, key: string, message: string, count: unknown) {
  const plural = typeof count === 'number' && isPlural(count)
  const [one, many] = message.split('|')
  if (many !== undefined) return (plural ? many : one!).trim()
  return (plural ? own(messages, `${key}_plural`) : undefined) ?? message
}

/**
 * The text of a key. Whatever is no key (a title that a firm or the server wrote) comes back as it is,
 * so that its own "|" and braces stay, and nothing at all gives the empty text.
 */
export function translate(messages: Messages, key: string | null | undefined, values: Values = {}): string {
  const message = own(messages, key ?? '')
  if (message === undefined) return String(key ?? '')
  return chooseForm(messages, key!, message, values.count)
    .replace(/\{(\w+)\}/g, (_, name: string) => String(own(values, name) ?? ''))
}
