/** Cards and dialogs follow the numbers of the record that they share with their list; the server may leave them out. */
export function count<Field extends string>(record: { [field in Field]?: number | null }, field: Field, by = 1) {
  record[field] = (record[field] ?? 0) + by
}
