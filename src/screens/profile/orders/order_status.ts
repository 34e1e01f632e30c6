import type { MessageKey } from '@/texts'
import type { IconName } from '@/shared/icons'

interface Status {
  label: MessageKey
  color: string
  icon: IconName
  /** On colours that white letters are lost on. */
  letters?: string
}

const dark = 'grey-10'

const statuses: Record<number, Status | undefined> = {
  1: { label: 'awaiting_approval', color: 'amber', icon: 'fal fa-hourglass', letters: dark },
  2: { label: 'approved', color: 'positive', icon: 'fal fa-check-double' },
  3: { label: 'reproved', color: 'negative', icon: 'fal fa-times' },
  4: { label: 'shipped', color: 'orange', icon: 'fal fa-shipping-fast', letters: dark },
  5: { label: 'delivered', color: 'light-green', icon: 'fal fa-hand-holding-box', letters: dark },
}

/** How far an order has come; nothing for what only a newer server knows. */
export const orderStatus = (status: number) => statuses[status]
