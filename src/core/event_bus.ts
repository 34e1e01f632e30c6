import mitt from 'mitt'
import { onBeforeUnmount } from 'vue'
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
  reloadPoints: Nothing
  updateUserPoints: Nothing
  showMessage: Id
  showBadge: Id
  showNews: Id
  showLoginModal: Nothing
  forceLogout: Nothing
  /** The learner signs out. The tokens are still there: the last moment to send something. */
  signsOut: Nothing
  forceSearch: string
  status: 'playing' | 'stopped'
  playlist: { podcast_id: Id; title: string; audios: unknown[]; position: number; type_playlist: string }
  podcastDetails: { podcast: unknown; current_audio: unknown; type_playlist: string }
  userPodcastDetails: { podcast: unknown; current_audio: unknown; type_playlist: string }
  podcastEnded: Nothing
  current_time_pause: number
  openLiveClass: unknown
  openWebinar: Nothing
  setUserOfflineFirebase: unknown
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
