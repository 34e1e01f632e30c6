import { $http } from '@/core/http'
import type { Id } from './records'

interface BadgeWithTitles {
  id: Id
  badge_languages?: { language: Id; title: string }[] | null
}

/** Returns all badges, whether the user has earned them or not. */
export const readAllBadges = () => $http.list<BadgeWithTitles>('/zandrel_badges/badges/')
