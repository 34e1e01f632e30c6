import type { NotificationEntry } from '@/api/notifications'

export const initialNotifications: NotificationEntry[] = [
  { mt: 'rgt', i: 3, t: 'A new course is waiting for you: Doing the right thing', s: 'new' },
  { mt: 'np', i: 1, t: 'News: our new office opens its doors', s: 'new' },
  { mt: 'm', i: 1, t: 'You have a message from your team lead', s: 'new' },
]
