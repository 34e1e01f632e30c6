import type { TextKey } from '@/texts'

interface RewardsLevel {
  name: TextKey
  /** The points of users on this level are multiplied by this factor. */
  factor: number
}

/** The levels of the rewards programme, from lowest to highest. */
export const rewardsProgrammeLevels = [
  { name: 'follower', factor: 1 },
  { name: 'creator', factor: 1.5 },
  { name: 'influencer', factor: 2 },
] as const satisfies RewardsLevel[]

export type RewardsProgrammeLevelName = (typeof rewardsProgrammeLevels)[number]['name']
