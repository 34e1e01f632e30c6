import type { Id } from '@/api/records'
import { getter } from '@/core/state'

/** Returns the title of a reward's first category, or an empty string if the reward has none. */
export const getFirstRewardCategoryTitle = (categoryIds: Id[] | null | undefined) =>
  getter('site_lists/reward_categories').find(({ id }) => String(id) === String(categoryIds?.[0]))?.title ?? ''
