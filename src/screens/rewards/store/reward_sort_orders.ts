import { LocalStorage } from 'quasar'
import type { RewardSortOrder } from '@/api/rewards'
import type { TextKey } from '@/texts'

/** The sort orders that users can select in the reward store. */
export const rewardSortOrders: { value: RewardSortOrder; label: TextKey }[] = [
  { value: 'title', label: 'a_z' },
  { value: 'popular', label: 'popular' },
  { value: '-price', label: 'price_bigger_to_smaller' },
  { value: 'price', label: 'price_smaller_to_bigger' },
]

const storageKey = 'order_by_reward_store'

export const storeSortOrder = (sortOrder: RewardSortOrder) => LocalStorage.set(storageKey, sortOrder)

/** Returns the sort order that the user has selected last. */
export function getStoredSortOrder(): RewardSortOrder {
  const storedValue = LocalStorage.getItem<string>(storageKey)
  if (!storedValue) return 'title'
  // Another version of the app may have stored a sort order that this version doesn't know. Then sort by date.
  return rewardSortOrders.find(({ value }) => value === storedValue)?.value ?? '-created_date'
}
