import mitt from 'mitt'
import { onBeforeUnmount } from 'vue'
import type { PlayerPlaylist, PodcastRecord } from '@/api/podcasts'
import type { Id } from '@/api/records'

type Nothing = [] | void

/** What screens that don't know each other tell one another, with what each event carries. */
export type BusEvents = {
  getAll: Nothing
  getActivities: Nothing
  /** With the `uid` of the assessment that begins anew. */
  forceGetActivities: string
  downloadActivity: { item_id: Id; resource: string; updated_date: string }
  reloadHome: Nothing
  /** Nobody listens to it. */
  reloadPoints: Nothing
  /** Points were earned or spent, or are those of another firm: for whoever shows them. */
  updateUserPoints: Nothing
  showMessage: Id
  showBadge: Id
  showNews: Id
  showLoginModal: Nothing
  /** Listened to, but told by nobody. */
  forceLogout: Nothing
  /** The learner signs out: the last moment to send something. */
  signsOut: Nothing
  /** The session ends, whoever ends it. Its tokens are still there, and what is reported now may wait for the next one. */
  sessionEnds: Nothing
  forceSearch: string
  status: 'playing' | 'stopped'
  playlist: PlayerPlaylist
  podcastDetails: { podcast: PodcastRecord }
  userPodcastDetails: { podcast: PodcastRecord }
  podcastEnded: Nothing
  /** An episode was heard to its end; with the id of its podcast. */
  current_time_pause: Id
  reloadSubscribedWebinar: Nothing
  reloadSubscribedLiveClass: Nothing
  reloadSubscribedPresential: Nothing
}

export const $eventBus = mitt<BusEvents>()

/** Handles an event as long as the calling component lives, and removes exactly this handler. */
export function useBus<E extends keyof BusEvents>(event: E, handler: (payload: BusEvents[E]) => void) {
  $eventBus.on(event, handler)
  onBeforeUnmount(() => $eventBus.off(event, handler))
}
