import { Notify } from 'quasar'
import { type MessageKey, t } from '@/catalogue'
import { isMobile } from './platform'

type Kind = 'positive' | 'negative'

const icons: Record<Kind, string> = { positive: 'fal fa-check', negative: 'fal fa-ban' }

/** Tells the user in one line how it went. */
export function notify(type: Kind, key: MessageKey, icon = icons[type]) {
  // Phones have their buttons at the lower edge.
  Notify.create({ type, icon, message: t(key), position: isMobile ? 'top' : 'bottom' })
}
