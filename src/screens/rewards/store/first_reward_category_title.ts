import type { Id } from '@/api/records'
import { getter } from '@/core/state'

/** Returns the title of a reward's first category, or an empty string if the reward has none. */
export function getFirstRewardCategoryTitle(categoryIds: Id[] | null | undefined) {
  const firstCategoryId = String(categoryIds?.[0])
  const category = getter('site_lists/reward_categories').find(({ id }) => String(id) === firstCategoryId)
  return category?.title ?? ''
}
