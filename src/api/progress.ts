import { $http } from '@/core/http'
import type { Id, ImageVariant } from './records'

/** The learner's points alone. */
export const readScore = async () => (await $http.get<{ score: number }>('/zandrel_profile/my_profile/user_score/')).data.score

export interface UserStatistics {
  score?: number
  qty_user_badges?: number
  /** Certificates of every kind. */
  qty_group_training_user_results?: number
  /** 0 or empty for none; then the general one counts. */
  position_ranking?: number | null
  position_ranking_general?: number | null
}

export const readStatistics = async () => (await $http.get<UserStatistics>('/zandrel_profile/my_profile/user_statistics/')).data

export interface BadgeRecord {
  id: Id
  slug: string
  title: string
  description: string
  /** Empty as long as the learner hasn't earned it. */
  earned_date?: string | null
  badge_images?: ImageVariant[]
  badge_languages?: { language: Id; title: string; description: string }[]
}

/** A ranking among some of the firm's people. */
export interface RankingArea {
  area: string
  document: string
}

/** How much there is of each kind of content, and how far the learner is with it. */
export type ModuleStatistics = { [figure: string]: unknown } & {
  user_badges?: BadgeRecord[]
  user_firebase_document_ranking_areas?: RankingArea[]
}

export const readModuleStatistics = async () => (await $http.get<ModuleStatistics>('/zandrel_profile/my_profile/get_user_statistics/')).data

export interface RankedLearner {
  user_id: Id
  full_name: string
  image?: string | null
  score?: number | null
}

export const readAreaRanking = async (document: string) =>
  (await $http.get<{ results?: RankedLearner[] }>('/zandrel_ranking/ranking/:document/', { ids: { document }, params: { page_size: 50, page: 1 } })).data.results ?? []

/** What the learner has finished: a list for each kind, whose fields begin with the kind's own name. */
export type Results = Record<string, ({ result_date: string } & Record<string, unknown>)[] | undefined>

/** The newest of every kind, all of every kind, or all of one kind. */
export const readResults = async (params: { is_index?: 'True'; type?: string } = {}) =>
  (await $http.get<Results>('/zandrel_profile/my_profile/user_results/', { params })).data

export interface EarnedPoints {
  score_date: string
  title: string
  score: number
}

export const readStatement = async (type: string) =>
  (await $http.get<{ user_score_statement?: EarnedPoints[] }>('/zandrel_profile/my_profile/get_user_score_statement/', { params: { type } })).data.user_score_statement ?? []
