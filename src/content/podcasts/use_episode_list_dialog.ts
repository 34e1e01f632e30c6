import { watch } from 'vue'
import type { PlaylistType, PodcastRecord } from '@/api/podcasts'
import { $eventBus } from '@/core/event_bus'
import { notify } from '@/core/notify'
import { useLatestRequest } from '@/shared/use_latest_request'
import { readPodcastWithProgress } from './episodes'

/** The `$eventBus` events that open the dialog for a podcast or a playlist. */
const openDialogEvents = { podcast: 'podcastDetails', user_playlist: 'userPodcastDetails' } as const

/**
 * Counts the clicks on all cards. If the user clicks several cards quickly, only the last podcast
 * or playlist opens.
 */
let clickCount = 0

/**
 * For the cards of podcasts and playlists. `open` loads the episodes and shows them in a dialog.
 * `getCardRecord` is only needed if the card has like and bookmark buttons.
 */
export function useEpisodeListDialog(
  type: PlaylistType,
  readPodcastOrPlaylist: () => Promise<PodcastRecord>,
  getCardRecord?: () => PodcastRecord,
) {
  const {
    data: podcast,
    isLoading,
    load,
    reset,
  } = useLatestRequest(
    () => readPodcastWithProgress(type, readPodcastOrPlaylist),
    () => notify('negative', 'an_unexpected_error_has_occurred_try_again'),
  )

  // If the user likes the podcast in the dialog, update the card too. Otherwise a click on the card
  // would remove the like.
  watch(
    () =>
      podcast.value && { liked: podcast.value.liked, likes: podcast.value.likes, favorited: podcast.value.favorited },
    (socialFields) => {
      if (socialFields && getCardRecord) Object.assign(getCardRecord(), socialFields)
    },
  )

  async function open() {
    if (isLoading.value) return
    const click = ++clickCount
    // Remove the old episodes if the dialog was open before.
    reset()
    await load()
    if (podcast.value && click === clickCount) $eventBus.emit(openDialogEvents[type], { podcast: podcast.value })
  }

  return { isLoading, open }
}
