import type { EventBusPayloads } from '@/core/event_bus'
import type { RouteName } from '@/core/router'
import type { ActionName } from '@/core/state'
import type { IconName } from '@/shared/icons'

/** Passes an id to the page that a notification opens, so that the page shows the right message, badge or article. */
interface IdTransfer {
  /** This action saves the id in the Vuex store. The page reads the id when it opens. */
  storeAction: ActionName & `notifications/${string}`
  /** If the page is already open, this event sends the id to the page. */
  busEvent: keyof EventBusPayloads & ('showMessage' | 'showBadge' | 'showNews')
  /** The routes of the page. If the current route is in this list, the page is already open. */
  pageRoutes: RouteName[]
}

export interface NotificationType {
  icon: IconName
  /** The name of this notification type in the click statistics (tag manager). */
  trackingLabel: string
  /** The page that opens when the user clicks the notification. */
  route?: RouteName
  tab?: string
  idTransfer?: IdTransfer
}

/** The types of notifications, by the server's code. Example: "m" is a message. */
const notificationTypes: Record<string, NotificationType> = {
  m: {
    icon: 'far fa-envelope-square',
    trackingLabel: 'Message',
    route: 'profile',
    tab: 'inbox',
    idTransfer: { storeAction: 'notifications/SET_MESSAGE_ID', busEvent: 'showMessage', pageRoutes: ['profile'] },
  },
  b: {
    icon: 'far fa-medal',
    trackingLabel: 'Badge',
    route: 'profile',
    tab: 'progress',
    idTransfer: { storeAction: 'notifications/SET_BADGE_ID', busEvent: 'showBadge', pageRoutes: ['profile'] },
  },
  np: {
    icon: 'far fa-newspaper',
    trackingLabel: 'News',
    route: 'news_single',
    idTransfer: { storeAction: 'notifications/SET_NEWS_ID', busEvent: 'showNews', pageRoutes: ['news', 'news_single'] },
  },
  rgt: { icon: 'far fa-exclamation', trackingLabel: 'Course', route: 'course' },
  rt: { icon: 'far fa-exclamation', trackingLabel: 'Trail', route: 'trail' },
  pui: { icon: 'far fa-exclamation', trackingLabel: 'Presential', route: 'presential' },
  lci: { icon: 'far fa-envelope-square', trackingLabel: 'live_class', route: 'live_class' },
  gst: { icon: 'far fa-stars', trackingLabel: 'course stars' },
  ur: { icon: 'far fa-user', trackingLabel: 'message' },
}

const unknownType: NotificationType = { icon: 'far fa-envelope-square', trackingLabel: 'message' }

export const getNotificationType = (typeCode: string) =>
  Object.hasOwn(notificationTypes, typeCode) ? notificationTypes[typeCode]! : unknownType
