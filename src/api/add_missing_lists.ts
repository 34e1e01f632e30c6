/** Adds an empty array for each missing list of a record. For an empty list, the server may send `null` or nothing. */
export const addMissingLists = <T extends object, Name extends keyof T>(record: T, ...names: Name[]) =>
  ({ ...record, ...Object.fromEntries(names.map((name) => [name, record[name] ?? []])) }) as T & {
    [name in Name]-?: NonNullable<T[name]>
  }
