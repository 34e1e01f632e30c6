import type { RouteLocationNormalizedLoaded, Router } from 'vue-router'
import { $eventBus } from '@/core/event_bus'
import { dispatch } from '@/core/state'

/** Follows a link to a message of the learner's inbox, if the address carries one. */
export function followLinkedMessage({ name, query }: RouteLocationNormalizedLoaded, router: Router) {
  if (!query.message_id) return
  const id = String(query.message_id)
  dispatch('notifications/SET_MESSAGE_ID', [parseInt(id, 10)])
  if (name === 'profile') $eventBus.emit('showMessage', id)
  else void router.push({ name: 'profile', query: { tab: 'inbox' } })
}
