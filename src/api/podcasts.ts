import { $http } from '@/core/http'
import type { Ids } from '@/core/http/address'
import { endpoint } from './endpoints'
import type { PagedResponse } from './paged'
import type { Id, ImageVariant } from './records'

/** One episode, with how far the learner has heard it. */
export interface EpisodeRecord {
  id: number
  title: string
  created_date: string
  /** Hours, minutes and seconds: "00:12:30". */
  duration: string
  resource_url: string
  /** In seconds: where the learner left off, and the length that was known then. */
  current_time?: number | null
  total_time?: number | null
  /** In percent. */
  progress?: number | null
  /** 2 means heard to the end. */
  progress_audio_listen_status?: number | null
}

/** A podcast, or a learner's own playlist. */
export interface PodcastRecord {
  id: number
  title: string
  description?: string
  podcast_playlist_images?: ImageVariant[]
  qty_podcast_playlist_audio: number
  /** In their order; lists come without them. */
  podcast_playlist_audio?: EpisodeRecord[]
  user_progress: number
  avg_stars: number | null
  starred?: boolean
  liked: boolean
  likes: number
  favorited: boolean
  unpublish_date?: string | null
  /** Only a playlist has one. */
  owner?: Id
  user_result?: string | null
}

/** A playlist to which episodes can be added. */
export interface PlaylistEntry {
  id: number
  title: string
  qty_podcast_playlist_audio: number
  audios: Id[]
}

/** Which of the two a record is: they have addresses of their own. */
export type PlaylistType = 'podcast' | 'user_playlist'

/** What the player plays: the records are the sender's own, which see how far the learner comes. */
export interface PlayerPlaylist {
  podcast_id: Id
  title: string
  audios: EpisodeRecord[]
  /** The index of the episode that plays. */
  position: number
  type_playlist: PlaylistType
}

/** The podcast's id, and the trail's when it is opened inside one. */
export type PodcastIds = Ids & { id: Id; id_trail?: Id }

const playlists = '/zandrel_podcast/playlist_user/'
const playlist = `${playlists}:id/`

export const readPodcasts = async (params: Record<string, unknown>) => (await $http.get<PagedResponse<PodcastRecord>>('/zandrel_podcast/podcasts/', { params })).data

/** The server chooses them for the page. */
export const readPodcastsOfPage = async (page_type: string) => (await readPodcasts({ page_type })).results

export const readPodcast = async (ids: PodcastIds) => (await $http.get<PodcastRecord>(endpoint('podcast', 'record', ids), { ids })).data

export const readPlaylist = async (id: Id) => (await $http.get<PodcastRecord>(playlist, { ids: { id } })).data

export const progressPath = (type: PlaylistType) => (type === 'podcast' ? '/zandrel_podcast/podcasts/:id/set_progress/' : `${playlist}set_progress/`)

// --- The learner's own playlists ---

/** All of them: the server may still answer page by page. */
export async function readPlaylists(params: Record<string, unknown>) {
  const all: PodcastRecord[] = []
  for (let page = 1; ; page++) {
    const { results, next } = (await $http.get<PagedResponse<PodcastRecord>>(playlists, { params: { page_size: 0, page, ...params } })).data
    all.push(...results)
    if (!next || !results.length) return all
  }
}

export const readPlaylistEntries = async (params: Record<string, unknown>) =>
  (await $http.get<PagedResponse<PlaylistEntry>>(playlists, { params: { ...params, is_selected: true } })).data

interface PlaylistContent {
  title: string
  audios: Id[]
}

export const createPlaylist = (content: PlaylistContent) => $http.post(playlists, content)

/** The list takes the place of the old one. */
export const savePlaylist = (id: Id, content: PlaylistContent) => $http.put(playlist, content, { ids: { id } })

export const deletePlaylist = (id: Id) => $http.delete(playlist, { ids: { id } })
