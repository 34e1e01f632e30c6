import { type Ref, watch } from 'vue'
import type { PlaylistType, PodcastRecord } from '@/api/podcasts'
import { $eventBus } from '@/core/event_bus'
import { notify } from '@/core/notify'
import { useLatestRequest } from '@/shared/use_latest_request'
import { readPodcastWithProgress } from './episodes'

/** `EpisodeListDialog` listens to these events and opens. */
const openDialogEvents = { podcast: 'podcastDetails', user_playlist: 'userPodcastDetails' } as const

/** Counts the clicks on all cards. If the user clicks several cards quickly, the dialog only opens for the last one. */
let clickCount = 0

/** For the cards of podcasts and playlists. `open` loads the episodes and shows them in a dialog. */
export function useEpisodeListDialog(type: PlaylistType, readPodcastOrPlaylist: () => Promise<PodcastRecord>) {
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

  return { openedPodcast, isLoading, open }
}

/**
 * The dialog's like, bookmark and review buttons change `openedPodcast`. This composable copies the changes to the record
 * of the card. Otherwise a click on the card's like button would remove the like.
 */
export function useCopyReactionsToCard(
  openedPodcast: Readonly<Ref<PodcastRecord | undefined>>,
  getCardRecord: () => PodcastRecord,
) {
  watch(
    () => openedPodcast.value && getReactions(openedPodcast.value),
    (reactions) => {
      if (reactions) Object.assign(getCardRecord(), reactions)
    },
  )
}

const getReactions = ({ liked, likes, favorited, starred, avg_stars }: PodcastRecord) => ({
  liked,
  likes,
  favorited,
  ...(starred && { starred, avg_stars }),
})
