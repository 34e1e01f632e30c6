import type { Id } from '@/api/records'
import type { LearningResult } from './learning_result'

/** The props of a card that are only set if the card is in a learning trail. */
export interface TrailCardProps {
  trailId?: Id
  /** Why the user can't open the card yet. `TrailContentCard` decides this for all kinds of content. */
  lockReason?: string
  /** The user's result in the trail. The card's own record may have no result, or another one. */
  trailResult?: { user_result?: string | null; group_training_user_result_status?: LearningResult }
}
