/** The record with all lists of these names: the server may leave one out, or send `null`, where nothing is in it. */
export const withLists = <T extends object, Name extends keyof T>(record: T, ...names: Name[]) =>
  ({ ...record, ...Object.fromEntries(names.map((name) => [name, record[name] ?? []])) }) as T & { [name in Name]-?: NonNullable<T[name]> }
