import type { PodcastRecord } from '@/api/podcasts'
import type { Id } from '@/api/records'
import { createPlaylistRecords, createPodcastRecords, type DemoPlaylist, type DemoPodcast } from '../data/podcasts'
import { createContentRepository } from './content_repository'

const podcastUrl = '/zandrel_podcast/podcasts/:id'
const trailUrl = '/zandrel_trails/trail/:id_trail/podcast/:id'

const getAverageProgress = ({ episodes }: Pick<DemoPodcast, 'episodes'>) =>
  Math.round(episodes.reduce((sum, { progress }) => sum + progress, 0) / episodes.length)

export const createPodcastRepository = () =>
  createContentRepository<DemoPodcast, PodcastRecord>({
    createRecords: createPodcastRecords,
    urls: {
      list: '/zandrel_podcast/podcasts/',
      record: [`${podcastUrl}/`, `${trailUrl}/`],
      like: [`${podcastUrl}/set_like/`, `${trailUrl}/set_like/`],
      favorite: `${podcastUrl}/set_user_favorite/`,
      reviews: `${podcastUrl}/get_podcast_user_stars/`,
      review: `${podcastUrl}/set_podcast_user_star/`,
    },
    searchResultField: 'podcasts',
    reviewFields: { allReviews: 'playlist_podcast_stars', ownReview: 'user_starred' },
    toResponse: ({ episodes, ...record }) => ({
      ...record,
      podcast_playlist_audio: episodes,
      qty_podcast_playlist_audio: episodes.length,
      user_progress: getAverageProgress({ episodes }),
    }),
    getImage: ({ podcast_playlist_images: images }) => images?.[0]?.image_url,
    getProgress: (record) => ({
      progress: getAverageProgress(record),
      result: record.heard_date ? 'approved' : null,
      resultDate: record.heard_date,
    }),
  })

/** Creates the repository with the users' playlists. A playlist can contain episodes of any podcast. */
export const createPlaylistRepository = (podcasts: ReturnType<typeof createPodcastRepository>) =>
  createContentRepository<DemoPlaylist, PodcastRecord & { audios: Id[] }>({
    createRecords: createPlaylistRecords,
    urls: { list: '/zandrel_podcast/playlist_user/', record: '/zandrel_podcast/playlist_user/:id/' },
    toResponse({ audios, ...record }) {
      const allEpisodes = podcasts.getRecords(record.owner).flatMap(({ episodes }) => episodes)
      const episodes = audios.map((id) => allEpisodes.find((episode) => episode.id === id)!)
      return {
        ...record,
        audios,
        podcast_playlist_audio: episodes,
        qty_podcast_playlist_audio: audios.length,
        user_progress: 0,
        avg_stars: null,
        liked: false,
        likes: 0,
      }
    },
    getFilterValues: ({ audios }) => ({ qty_podcast_playlist_audio: audios.length }),
  })
