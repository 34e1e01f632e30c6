import type { PlaylistType, PodcastRecord } from '@/api/podcasts'
import type { Id } from '@/api/records'
import { $eventBus } from '@/core/event_bus'

/** Plays a podcast or playlist. Without an episode id, starts with the first episode. */
export function startPlaylist(playlist: PodcastRecord, firstEpisodeId: Id | undefined, type_playlist: PlaylistType) {
  const { id, title } = playlist
  const audios = playlist.podcast_playlist_audio ?? []
  const firstEpisodeIndex = audios.findIndex((episode) => String(episode.id) === String(firstEpisodeId))
  const position = firstEpisodeIndex === -1 ? 0 : firstEpisodeIndex
  // `usePodcastPlayer` listens to these events. It needs all three in this order, without a pause.
  $eventBus.emit('status', 'stopped')
  $eventBus.emit('playlist', { podcast_id: id, title, audios, position, type_playlist })
  $eventBus.emit('status', 'playing')
}
