type WithLists<T, Name extends keyof T> = T & { [name in Name]-?: NonNullable<T[name]> }

/**
 * Returns a copy of the record, with an empty array for each of the named lists that is missing. For an empty list, the
 * server may send `null` or nothing. Example: `addMissingLists(filters, 'areas', 'tags')`
 */
export function addMissingLists<T extends object, Name extends keyof T>(record: T, ...listNames: Name[]) {
  const completeRecord = { ...record }
  for (const name of listNames) completeRecord[name] ??= [] as T[Name]
  return completeRecord as WithLists<T, Name>
}
