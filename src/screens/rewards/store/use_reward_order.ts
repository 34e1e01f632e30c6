import { shallowRef } from 'vue'
import type { Id } from '@/api/records'
import { orderReward } from '@/api/rewards'
import { type TextKey, translateServerText, t } from '@/texts'
import { $eventBus } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { showNotification } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { useIsUnmounted } from '@/shared/use_is_unmounted'

/** The message that tells the user whether the reward was ordered. */
interface OrderResult {
  /** "negative": the server has refused the order. "info": it isn't known whether the reward was ordered. */
  type: 'positive' | 'negative' | 'info'
  title: TextKey
  /** The message consists of these three texts. The middle one is bold. */
  textStart: string
  boldText?: string
  textEnd?: string
}

/** Orders a reward with the user's points. `result` contains the message for the result dialog. */
export function useRewardOrder() {
  const result = shallowRef<OrderResult>()
  const isResultOpen = shallowRef(false)
  const isUnmounted = useIsUnmounted()

  async function order(reward: { id: Id; title: string }) {
    result.value = await sendOrder(reward)
    const { type, textStart, boldText = '', textEnd = '' } = result.value
    // If the user has left the page, the dialog can't open.
    if (isUnmounted()) showNotification(type, textStart + boldText + textEnd)
    else isResultOpen.value = true
    // The header reloads the user's points.
    $eventBus.emit('updateUserPoints', [])
  }

  return { result, isResultOpen, order }
}

async function sendOrder({ id, title }: { id: Id; title: string }): Promise<OrderResult> {
  try {
    await withLoadingOverlay(() => orderReward(id), 'everywhere')
    return {
      type: 'positive',
      title: 'item_redeemed',
      textStart: `${t('you_redeemed_successfully_the_item')} `,
      boldText: title,
      textEnd: `. ${t('our_team_will_be_in_touch_for_the_next_steps')}`,
    }
  } catch (error) {
    logError(error)
    const reason = getErrorResponse<{ detail?: string }>(error)?.data?.detail
    // A server that refuses an order sends a reason. Without a reason, the order may have succeeded.
    if (!reason) {
      return {
        type: 'info',
        title: 'attention',
        textStart: t('it_is_not_certain_whether_the_item_was_redeemed', { title }),
      }
    }
    return {
      type: 'negative',
      title: 'error_redeeming_item',
      textStart: `${t('an_error_has_occurred_when_trying_to_redeem_the_item')}: `,
      boldText: translateServerText(reason),
    }
  }
}
