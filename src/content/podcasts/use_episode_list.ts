import { shallowRef } from 'vue'
import type { PlaylistType, PodcastRecord } from '@/api/podcasts'
import { $eventBus } from '@/core/event_bus'
import { logFailure } from '@/core/reporting/log_failure'
import { readOwnEpisodes } from './episodes'

const events = { podcast: 'podcastDetails', user_playlist: 'userPodcastDetails' } as const

/** For a card: reads its podcast or playlist, then has the player show the episodes. */
export function useEpisodeList(type: PlaylistType, read: () => Promise<PodcastRecord>) {
  const isLoading = shallowRef(false)

  async function open() {
    if (isLoading.value) return
    isLoading.value = true
    try {
      $eventBus.emit(events[type], { podcast: await readOwnEpisodes(type, read) })
    } catch (error) {
      logFailure(error)
    }
    isLoading.value = false
  }

  return { isLoading, open }
}
