import { Hono } from 'hono'
import type { RankedUser, RankingArea } from '@/api/progress'
import type { Id } from '@/api/records'
import { rankedColleagues } from '../data/ranking'
import type { DemoUser } from '../data/users'
import { createHttpError, getSignedInUser, paginate } from '../http'
import type { DemoState } from '../state'

export const rankingAreas: RankingArea[] = [
  { area: 'Sales', document: 'area-sales' },
  { area: 'Service', document: 'area-service' },
]
/** Returns the index of the user's area in `rankingAreas`. Users with even ids work in the first area. */
const getAreaIndex = (userId: Id) => Number(userId) % 2

/** Returns all users, those with the most points first. */
const getRanking = (state: DemoState): RankedUser[] =>
  [
    ...Object.values(state.users).map(({ record, score = 0 }) => ({
      user_id: record.id,
      full_name: record.full_name,
      image: record.user_image,
      score,
    })),
    ...rankedColleagues.map(([full_name, score], index) => ({ user_id: 100 + index, full_name, image: null, score })),
  ].sort((a, b) => b.score - a.score)

const getAreaRanking = (state: DemoState, areaIndex: number) =>
  getRanking(state).filter(({ user_id }) => getAreaIndex(user_id) === areaIndex)

/** Returns the user's position in the area, and among all users. */
export function getRankingPositions(state: DemoState, { record }: DemoUser) {
  const getPosition = (ranking: RankedUser[]) => ranking.findIndex(({ user_id }) => user_id === record.id) + 1
  return {
    position_ranking: getPosition(getAreaRanking(state, getAreaIndex(record.id))),
    position_ranking_general: getPosition(getRanking(state)),
  }
}

/** The ranking of all users is in the realtime database. The rankings of the areas have a route. */
export function createRankingRoutes(state: DemoState): Hono {
  for (const { record } of Object.values(state.users))
    state.realtime.set(`ranking/${record.user_firebase_document}`, {
      users: getRanking(state).map(({ user_id: i, full_name: n, score: s }) => ({ i, n, s })),
    })

  return new Hono().get('/zandrel_ranking/ranking/:document/', (context) => {
    getSignedInUser(context)
    const areaIndex = rankingAreas.findIndex(({ document }) => document === context.req.param('document'))
    if (areaIndex < 0) throw createHttpError(404)
    return context.json(paginate(context, getAreaRanking(state, areaIndex)))
  })
}
