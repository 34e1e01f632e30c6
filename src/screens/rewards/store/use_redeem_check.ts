import { computed, type Ref } from 'vue'
import { canUserRedeemPoints } from '@/api/rewards'
import type { TextKey } from '@/texts'
import { useGetter } from '@/core/state'
import { useLatestRequest } from '@/shared/use_latest_request'

/**
 * Checks whether the user can redeem a reward: after the required training, and with enough points.
 * The reasons against it are text keys.
 */
export function useRedeemCheck(price: Ref<number>) {
  const { data: isTrained, isLoading, hasFailed, load: checkTraining } = useLatestRequest(canUserRedeemPoints)
  void checkTraining()

  const userPoints = useGetter('reward_store/reward_user_points')

  /** Why the button is disabled. After a failed check the button stays enabled, because a click repeats the check. */
  const disabledReason = computed((): TextKey | undefined => {
    if (hasFailed.value) return undefined
    if (!isTrained.value) return 'you_must_complete_all_required_training_before_redeeming'
    const hasTooFewPoints = userPoints.value !== null && price.value > userPoints.value
    return hasTooFewPoints ? 'insuficient_points_for_redeem' : undefined
  })

  /** Repeats a failed check. Returns why the user can't redeem the reward, or `undefined` if the user can. */
  async function findRefusalReason(): Promise<TextKey | undefined> {
    if (hasFailed.value) await checkTraining()
    return hasFailed.value ? 'an_unexpected_error_has_occurred_try_again' : disabledReason.value
  }

  return { isChecking: isLoading, disabledReason, findRefusalReason }
}
