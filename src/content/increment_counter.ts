/** Adds 1 or `amount` to a counter, such as the number of downloads. A missing counter starts at 0. */
export function incrementCounter<Field extends string>(
  record: { [field in Field]?: number | null },
  field: Field,
  amount = 1,
) {
  record[field] = (record[field] ?? 0) + amount
}
