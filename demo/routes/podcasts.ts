import { type Context, Hono } from 'hono'
import type { DemoPlaylist, DemoPodcast } from '../data/podcasts'
import { createHttpError, findRequestedRecord, getRequestBody, getSignedInUser, paginate } from '../http'
import type { DemoState } from '../state'

const playlistsUrl = '/zandrel_podcast/playlist_user/'

/** The API's codes for the field `progress_audio_listen_status`. */
const listenStatus = { started: 1, finished: 2 }

type Episode = DemoPodcast['episodes'][number]

const isFinished = ({ progress_audio_listen_status: status }: Episode) => status === listenStatus.finished

/** Saves the position in an episode. The progress never decreases, and a finished episode stays finished. */
function saveEpisodeProgress(episode: Episode, current_time: number, total_time: number) {
  const progress = Math.min(100, Math.round((100 * current_time) / total_time))
  Object.assign(episode, {
    current_time,
    total_time,
    progress: Math.max(progress, episode.progress),
    progress_audio_listen_status:
      progress === 100 || isFinished(episode) ? listenStatus.finished : listenStatus.started,
  })
}

/** Routes that only exist for podcasts: the progress in each episode, and playlists of users. */
export function createPodcastRoutes(state: DemoState): Hono {
  const getPodcasts = (context: Context) => state.podcasts.getRecords(getSignedInUser(context).record.id)
  const getPlaylists = (context: Context) => state.playlists.getRecords(getSignedInUser(context).record.id)

  /** Returns the title and the episode ids of a playlist from the request body. */
  function getPlaylistFields(context: Context) {
    const { title, audios = [] } = getRequestBody<Pick<DemoPlaylist, 'title' | 'audios'>>(context)
    const episodeIds = getPodcasts(context).flatMap(({ episodes }) => episodes.map(({ id }) => id))
    if (!title?.trim() || !audios.every((id) => episodeIds.includes(id)))
      throw createHttpError(400, { detail: 'The title is empty, or an episode doesn’t exist.' })
    return { title, audios }
  }

  return (
    new Hono()
      // The home page sends the parameter `page_type`, and shows the three newest podcasts.
      .get('/zandrel_podcast/podcasts/', async (context, next) => {
        if (!context.req.query('page_type')) return next()
        return context.json(paginate(context, getPodcasts(context).toReversed().map(state.podcasts.toResponse), 3))
      })
      // Users can play an episode in a podcast, a learning trail or a playlist. The progress is
      // always saved in the podcast.
      .on(
        'POST',
        [
          '/zandrel_podcast/podcasts/:id/set_progress/',
          '/zandrel_trails/trail/:id_trail/podcast/:id/set_progress/',
          `${playlistsUrl}:id/set_progress/`,
        ],
        (context) => {
          const { playlist_podcast_audio, current_time, total_time } = getRequestBody(context)
          const isRequested = ({ id }: Episode) => String(id) === playlist_podcast_audio
          const podcast = getPodcasts(context).find(({ episodes }) => episodes.some(isRequested))
          const episode = podcast?.episodes.find(isRequested)
          if (!podcast || !episode || !(Number(total_time) > 0))
            throw createHttpError(400, { detail: 'The episode doesn’t exist, or its length is missing.' })
          saveEpisodeProgress(episode, Number(current_time), Number(total_time))
          if (podcast.episodes.every(isFinished)) podcast.heard_date ??= new Date().toISOString()
          return context.json({ current_time: episode.current_time, progress: episode.progress })
        },
      )
      .post(playlistsUrl, (context) => {
        const playlists = getPlaylists(context)
        const id = Math.max(0, ...playlists.map((playlist) => playlist.id)) + 1
        playlists.push({
          id,
          owner: getSignedInUser(context).record.id,
          ...getPlaylistFields(context),
          created_date: new Date().toISOString(),
          favorited: false,
        })
        return context.json({ id }, 201)
      })
      .put(`${playlistsUrl}:id/`, (context) => {
        Object.assign(findRequestedRecord(context, getPlaylists(context)), getPlaylistFields(context))
        return context.json({})
      })
      .delete(`${playlistsUrl}:id/`, (context) => {
        const playlists = getPlaylists(context)
        playlists.splice(playlists.indexOf(findRequestedRecord(context, playlists)), 1)
        return context.body(null, 204)
      })
  )
}
