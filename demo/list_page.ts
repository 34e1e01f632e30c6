import type { Context } from 'hono'
import { page } from './http'

/** What lists are filtered and ordered by, whatever the records of a kind call it. */
export interface Listed {
  title: string
  code?: string | null
  created_date: string
  areas: number[]
  user_groups?: number[]
  tags?: number[]
  likes?: number
  isBookmarked: boolean
  isMandatory: boolean
  isEnrolled: boolean
  progress: 'to-do' | 'in-progress' | 'finished'
}

const orders: Record<string, (facts: Listed) => string | number | boolean> = {
  created_date: ({ created_date }) => created_date,
  title: ({ title }) => title.toLowerCase(),
  likes: ({ likes = 0 }) => likes,
  is_mandatory: ({ isMandatory }) => isMandatory,
  is_subscribed: ({ isEnrolled }) => isEnrolled,
}

/** The page of a catalogue that the query asks for. */
export function listPage<T extends { id: number }>(context: Context, records: T[], factsOf: (record: T) => Listed) {
  const { req } = context
  const search = req.query('search')?.toLowerCase() ?? ''
  const { progress, subscription_type, ordering = '' } = req.query()
  const wantsBookmarks = [req.query('favorited'), req.query('is_favorited')].includes('true')
  const hasOne = (name: string, ids: number[] = []) => {
    const wanted = req.queries(name)
    return !wanted || wanted.some((id) => ids.includes(Number(id)))
  }

  const matching = records.map((record) => ({ record, facts: factsOf(record) })).filter(({ facts }) =>
    `${facts.title} ${facts.code ?? ''}`.toLowerCase().includes(search)
    && (!wantsBookmarks || facts.isBookmarked)
    && hasOne('areas', facts.areas) && hasOne('user_groups', facts.user_groups) && hasOne('tags', facts.tags)
    && (!progress || facts.progress === progress)
    && (subscription_type !== 'mandatory' || facts.isMandatory)
    && (subscription_type !== 'subscribed' || facts.isEnrolled))

  const key = orders[ordering.replace('-', '')]
  const direction = ordering.startsWith('-') ? -1 : 1
  if (key) {
    matching.sort((one, other) =>
      key(one.facts) > key(other.facts) ? direction : key(one.facts) < key(other.facts) ? -direction : one.record.id - other.record.id)
  }
  return page(context, matching.map(({ record }) => record))
}
