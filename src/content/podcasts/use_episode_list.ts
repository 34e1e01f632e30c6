import { watch } from 'vue'
import type { PlaylistType, PodcastRecord } from '@/api/podcasts'
import { $eventBus } from '@/core/event_bus'
import { notify } from '@/core/notify'
import { useLatest } from '@/shared/use_latest'
import { readOwnEpisodes } from './episodes'

const events = { podcast: 'podcastDetails', user_playlist: 'userPodcastDetails' } as const

/** The learner may press another card before the first one's answer is there. */
let lastPress = 0

/** For a card: reads its podcast or playlist, then has the player show the episodes. `shown` is the card's own record, if it can be liked. */
export function useEpisodeList(type: PlaylistType, read: () => Promise<PodcastRecord>, shown?: () => PodcastRecord) {
  const { data: podcast, isLoading, load, reset } = useLatest(() => readOwnEpisodes(type, read), () => notify('negative', 'an_unexpected_error_has_occurred_try_again'))

  // What the learner gives in the dialog would be taken back by the card's next press.
  watch(() => podcast.value && { liked: podcast.value.liked, likes: podcast.value.likes, favorited: podcast.value.favorited }, (given) => {
    if (given && shown) Object.assign(shown(), given)
  })

  async function open() {
    if (isLoading.value) return
    const own = ++lastPress
    // Each opening needs the episodes as they are now.
    reset()
    await load()
    if (podcast.value && own === lastPress) $eventBus.emit(events[type], { podcast: podcast.value })
  }

  return { isLoading, open }
}
