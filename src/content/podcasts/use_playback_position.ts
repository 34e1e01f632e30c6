import { debounce } from 'quasar'
import { computed, type Ref, ref } from 'vue'
import type { PlayerPlaylist, PodcastEpisodeRecord } from '@/api/podcasts'
import { savePlaybackPosition } from './episodes'

/** During playback, the position is saved at 9 %, 18 %, 27 % and so on. */
const saveIntervalPercent = 9
/** In milliseconds. The audio element reports each percent several times. So wait until it stops, and save once. */
const saveDelay = 500

/**
 * The position in the episode that is playing or paused. It is saved regularly during playback, and whenever
 * `savePosition` is called. `episode` is `undefined` if the player is closed. Then nothing is saved.
 */
export function usePlaybackPosition(
  playlist: Readonly<Ref<PlayerPlaylist | undefined>>,
  episode: Readonly<Ref<PodcastEpisodeRecord | undefined>>,
) {
  /** Playback position in seconds. */
  const currentTime = ref(0)
  /** Length of the episode in seconds. 0 if the length is unknown. */
  const duration = ref(0)
  const progressPercent = computed(() =>
    duration.value ? Math.min(100, Math.round((100 * currentTime.value) / duration.value)) : 0,
  )

  const savePositionSoon = debounce(savePosition, saveDelay)

  async function savePosition() {
    savePositionSoon.cancel()
    if (!playlist.value || !episode.value || !duration.value) return
    await savePlaybackPosition(playlist.value, episode.value, currentTime.value, duration.value)
  }

  /** Reads the position from the audio element. */
  function updatePosition(audio: HTMLAudioElement) {
    // While the file is loading, the position is 0. Don't save it.
    const isLoaded = audio.duration > 0
    if (!isLoaded) return
    currentTime.value = audio.currentTime
    duration.value = audio.duration
    if (progressPercent.value % saveIntervalPercent === 0) savePositionSoon()
  }

  /** Called before another episode is loaded. The position must not be saved for the new episode. */
  function resetPosition() {
    savePositionSoon.cancel()
    currentTime.value = 0
    duration.value = 0
  }

  return { currentTime, duration, progressPercent, savePosition, updatePosition, resetPosition }
}
