import type { Id } from '@/api/records'
import { useGetter } from '@/core/state'

/** The name of a reward's category, which is the first that it has. */
export function useCategoryTitle() {
  const categories = useGetter('site_lists/reward_categories')
  return (ids: Id[] | null | undefined) => categories.value.find(({ id }) => String(id) === String(ids?.[0]))?.title ?? ''
}
