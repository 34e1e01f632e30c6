import { Notify } from 'quasar'
import { type MessageKey, t } from '@/catalogue'

type Kind = 'positive' | 'negative'

const icons: Record<Kind, string> = { positive: 'fal fa-check', negative: 'fal fa-ban' }

/** Tells the user in one line how it went. */
export function notify(type: Kind, key: MessageKey, icon = icons[type]) {
  Notify.create({ type, icon, message: t(key) })
}
