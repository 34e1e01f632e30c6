import { LocalStorage } from 'quasar'
import type { RewardSortOrder } from '@/api/rewards'
import type { TextKey } from '@/texts'
import { saveLocally } from '@/core/save_locally'

/** The sort orders that users can select in the reward store. */
export const rewardSortOrders: { value: RewardSortOrder; label: TextKey }[] = [
  { value: 'title', label: 'a_z' },
  { value: 'popular', label: 'popular' },
  { value: '-price', label: 'price_bigger_to_smaller' },
  { value: 'price', label: 'price_smaller_to_bigger' },
]

const storageKey = 'order_by_reward_store'

export const storeSortOrder = (sortOrder: RewardSortOrder) => saveLocally(storageKey, sortOrder)

/** Returns the sort order that the user has selected last. */
export function getStoredSortOrder(): RewardSortOrder {
  const storedValue = LocalStorage.getItem<string>(storageKey)
  if (!storedValue) return 'title'
  const sortOrder = rewardSortOrders.find(({ value }) => value === storedValue)
  // Another version of the app may have stored a sort order that users can't select in this version. Then show the
  // newest rewards first.
  return sortOrder?.value ?? '-created_date'
}
