import { watch } from 'vue'
import type { PlaylistType, PodcastRecord } from '@/api/podcasts'
import { $eventBus } from '@/core/event_bus'
import { notify } from '@/core/notify'
import { useLatestRequest } from '@/shared/use_latest_request'
import { readPodcastWithProgress } from './episodes'

/** `EpisodeListDialog` listens to these events and opens. */
const openDialogEvents = { podcast: 'podcastDetails', user_playlist: 'userPodcastDetails' } as const

/** Counts the clicks on all cards. If the user clicks several cards quickly, the dialog only opens for the last one. */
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
    data: openedPodcast,
    isLoading,
    load,
    reset,
  } = useLatestRequest(
    () => readPodcastWithProgress(type, readPodcastOrPlaylist),
    () => notify('negative', 'an_unexpected_error_has_occurred_try_again'),
  )

  async function open() {
    if (isLoading.value) return
    clickCount += 1
    const clickNumber = clickCount
    // If the request fails, `openedPodcast` must not contain the old episodes.
    reset()
    await load()
    const hasClickedOtherCard = clickNumber !== clickCount
    if (openedPodcast.value && !hasClickedOtherCard)
      $eventBus.emit(openDialogEvents[type], { podcast: openedPodcast.value })
  }

  // The dialog's like, bookmark and review buttons change `openedPodcast`. Copy these changes to the card. Otherwise a click
  // on the card's like button would remove the like.
  watch(
    () => [
      openedPodcast.value?.liked,
      openedPodcast.value?.likes,
      openedPodcast.value?.favorited,
      openedPodcast.value?.starred,
    ],
    () => {
      if (!openedPodcast.value || !getCardRecord) return
      const { liked, likes, favorited, starred, avg_stars } = openedPodcast.value
      Object.assign(getCardRecord(), { liked, likes, favorited, ...(starred && { starred, avg_stars }) })
    },
  )

  return { isLoading, open }
}
