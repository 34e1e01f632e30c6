import { Hono } from 'hono'
import { badges } from '../data/badges'
import { earnedPointsBySource } from '../data/earned_points'
import { createActivityFeed } from '../data/feed'
import type { DemoUser } from '../data/users'
import { getSignedInUser } from '../http'
import type { ContentRepository } from '../kinds/content_repository'
import type { DemoState } from '../state'
import { getRankingPositions, rankingAreas } from './ranking'

/**
 * The names of the response fields for each content kind. For example, the `countName` "trails" results in the field
 * `qty_trails_published`. The list of results only contains content kinds with a `resultList`.
 */
const responseFields: Record<
  string,
  { percentage: string; countName: string; resultList?: string; resultPrefix?: string }
> = {
  courses: {
    percentage: 'user_group_training_progress',
    countName: 'group_trainings',
    resultList: 'group_trainings',
    resultPrefix: 'group_training',
  },
  trails: { percentage: 'user_trails_progress', countName: 'trails' },
  presentials: {
    percentage: 'user_presential_progress',
    countName: 'presential',
    resultList: 'presential_events',
    resultPrefix: 'presential_event',
  },
  live_classes: {
    percentage: 'user_live_classes_progress',
    countName: 'live_classes',
    resultList: 'live_classes',
    resultPrefix: 'live_class',
  },
  webinars: {
    percentage: 'user_webcasts_progress',
    countName: 'webcasts',
    resultList: 'webcasts',
    resultPrefix: 'webcast',
  },
  podcasts: { percentage: 'user_podcasts_progress', countName: 'podcasts' },
}

/** The progress of the users: statistics, badges, results and points. */
export function createUserProgressRoutes(state: DemoState): Hono {
  for (const { record } of Object.values(state.users))
    state.realtime.set(`timeline/${record.user_firebase_document}`, { ev: createActivityFeed() })

  const getRepository = (kind: string) => state.contentRepositories[kind as 'courses'] as ContentRepository
  const getPassedItems = (user: DemoUser, repository: ContentRepository) =>
    repository
      .getRecords(user.record.id)
      .map((record) => ({ record, ...repository.getProgress(record) }))
      .filter(({ result }) => result === 'approved')

  function getStatistics(user: DemoUser) {
    const statistics: Record<string, number> = {}
    for (const [kind, { percentage, countName }] of Object.entries(responseFields)) {
      const repository = getRepository(kind)
      const itemCount = repository.getRecords(user.record.id).length
      const passedCount = getPassedItems(user, repository).length
      statistics[percentage] = itemCount ? (100 * passedCount) / itemCount : 0
      statistics[`qty_${countName}_published`] = itemCount
      statistics[`qty_${countName}_certified`] = passedCount
    }
    return statistics
  }

  /** Returns the courses, events and other items that the user has passed. */
  function getResults(user: DemoUser) {
    const results: Record<string, object[]> = {}
    for (const [kind, { resultList, resultPrefix }] of Object.entries(responseFields)) {
      if (!resultList) continue
      const repository = getRepository(kind)
      results[resultList] = getPassedItems(user, repository).map(({ record, resultDate }) => {
        const image = repository.options.getImage?.(record)
        return {
          [`${resultPrefix}_id`]: record.id,
          [`${resultPrefix}_title`]: record.title,
          [`${resultPrefix}_images`]: image ? [{ name: 'original', image_url: image }] : [],
          result_date: resultDate,
        }
      })
    }
    return results
  }

  const getCoursePoints = (user: DemoUser) =>
    getPassedItems(user, getRepository('courses')).map(({ record, resultDate }) => ({
      score_date: resultDate,
      title: record.title,
      score: record.score ?? 0,
    }))

  return new Hono()
    .get('/zandrel_profile/my_profile/user_score/', (context) =>
      context.json({ score: getSignedInUser(context).score ?? 0 }),
    )
    .get('/zandrel_profile/my_profile/user_statistics/', (context) => {
      const user = getSignedInUser(context)
      return context.json({
        score: user.score ?? 0,
        qty_user_badges: badges.filter(({ earned_date }) => earned_date).length,
        qty_group_training_user_results: Object.values(getResults(user)).flat().length,
        ...getRankingPositions(state, user),
      })
    })
    .get('/zandrel_profile/my_profile/get_user_statistics/', (context) =>
      context.json({
        ...getStatistics(getSignedInUser(context)),
        user_badges: badges,
        user_firebase_document_ranking_areas: rankingAreas,
      }),
    )
    .get('/zandrel_profile/my_profile/user_results/', (context) => {
      const results = getResults(getSignedInUser(context))
      const { type, is_index } = context.req.query()
      if (type) return context.json(type in results ? { [type]: results[type] } : {})
      return context.json(
        is_index
          ? Object.fromEntries(Object.entries(results).map(([name, list]) => [name, list.slice(0, 6)]))
          : results,
      )
    })
    .get('/zandrel_profile/my_profile/get_user_score_statement/', (context) => {
      const user = getSignedInUser(context)
      const type = context.req.query('type') ?? ''
      const otherPoints = user.username === 'ana' ? earnedPointsBySource[type] : []
      return context.json({
        user_score_statement: type === 'group_trainings' ? getCoursePoints(user) : (otherPoints ?? []),
      })
    })
    .get('/zandrel_badges/badges/', (context) => {
      getSignedInUser(context)
      return context.json(badges.map(({ id, badge_languages }) => ({ id, badge_languages })))
    })
}
