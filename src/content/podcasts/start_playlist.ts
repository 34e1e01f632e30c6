import type { PlaylistType, PodcastRecord } from '@/api/podcasts'
import type { Id } from '@/api/records'
import { $eventBus } from '@/core/event_bus'

/** The one way to play: from the episode on, or from the first one. The player relies on this order, in one go. */
export function startPlaylist({ id, title, podcast_playlist_audio: audios = [] }: PodcastRecord, episode: Id | undefined, type_playlist: PlaylistType) {
  const position = Math.max(0, audios.findIndex((audio) => String(audio.id) === String(episode)))
  $eventBus.emit('status', 'stopped')
  $eventBus.emit('playlist', { podcast_id: id, title, audios, position, type_playlist })
  $eventBus.emit('status', 'playing')
}
