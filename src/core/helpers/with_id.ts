import type { Id } from '@/api/records'

/** Ids come as numbers and as texts. */
export const withId = <T extends { id: Id }>(records: T[], wanted: Id) => records.find(({ id }) => String(id) === String(wanted))
