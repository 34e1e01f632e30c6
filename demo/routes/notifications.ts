import { Hono } from 'hono'
import type { NotificationEntry } from '@/api/notifications'
import type { DemoUser } from '../data/users'
import { initialNotifications } from '../data/notifications'
import { getRequestBody, getSignedInUser } from '../http'
import type { DemoState } from '../state'

/**
 * Routes for the notifications in the bell menu. The client identifies a notification by its index in the list.
 * So read notifications aren't removed from the list, but get the status "empty".
 */
export function createNotificationRoutes(state: DemoState): Hono {
  const getPath = ({ record }: DemoUser) => `notifications/${record.id}`

  function markAsRead(user: DemoUser, isRead: (index: number) => boolean) {
    const notifications = (state.realtime.get(getPath(user))?.m ?? []) as NotificationEntry[]
    state.realtime.set(getPath(user), {
      m: notifications.map((notification, index) => (isRead(index) ? { ...notification, s: 'empty' } : notification)),
    })
  }

  state.realtime.set(getPath(state.users.ana), { m: initialNotifications })

  return new Hono()
    .post('/notifications/notifications/read_notification/', (context) => {
      const readIndex = Number(getRequestBody(context).message_index)
      markAsRead(getSignedInUser(context), (index) => index === readIndex)
      return context.json({})
    })
    .get('/notifications/notifications/clear_notifications/', (context) => {
      markAsRead(getSignedInUser(context), () => true)
      return context.json({})
    })
}
