import { $http } from '@/core/http'
import type { Id } from './records'

export interface BadgeTitles {
  id: Id
  badge_languages?: { language: Id; title: string }[]
}

/** All badges that the firm has, whoever earned them. */
export const readBadgeTitles = () => $http.list<BadgeTitles>('/zandrel_badges/badges/')
