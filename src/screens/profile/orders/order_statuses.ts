import type { TextKey } from '@/texts'
import type { IconName } from '@/shared/icons'

interface OrderStatus {
  label: TextKey
  icon: IconName
  color: string
  /** The colour of the text, if white would be hard to read on the status's colour. */
  textColor?: string
}

const darkText = 'grey-10'

const orderStatuses: Record<number, OrderStatus | undefined> = {
  1: { label: 'awaiting_approval', icon: 'fal fa-hourglass', color: 'amber', textColor: darkText },
  2: { label: 'approved', icon: 'fal fa-check-double', color: 'positive' },
  3: { label: 'reproved', icon: 'fal fa-times', color: 'negative' },
  4: { label: 'shipped', icon: 'fal fa-shipping-fast', color: 'orange', textColor: darkText },
  5: { label: 'delivered', icon: 'fal fa-hand-holding-box', color: 'light-green', textColor: darkText },
}

/**
 * Returns the label, icon and colour of an order's status, or `undefined` if this version of the
 * app doesn't know the status.
 */
export const getRewardOrderStatus = (statusId: number) => orderStatuses[statusId]
