import type { Id } from '@/api/records'

/** One learner in the live ranking; the server keeps the names short. */
export interface RankingEntry {
  i: Id
  /** The name; more about the learner may follow in brackets. */
  n: string
  s?: number | null
}

/** A row as it is shown. */
export interface RankedRow {
  id: Id
  place: number
  name: string
  image?: string | null
  score: number
}

const scoreOf = ({ s }: RankingEntry) => Number(s) || 0

/** The best first. Equal scores keep the server's order, and no place is shared. */
export const rank = (users: RankingEntry[], imageOf: (id: Id) => string): RankedRow[] =>
  users.toSorted((one, other) => scoreOf(other) - scoreOf(one)).map((entry, index) =>
    ({ id: entry.i, place: index + 1, name: (entry.n ?? '').split('(', 1)[0]!.trim(), image: imageOf(entry.i), score: scoreOf(entry) }))

const best = 5

/** The first ones, and the learner's own row where it isn't among them. */
export function bestAndOwn(rows: RankedRow[], learner: Id) {
  const own = rows.find(({ id }) => String(id) === String(learner))
  return [...rows.slice(0, best), ...(own && own.place > best ? [own] : [])]
}
