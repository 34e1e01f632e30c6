import type { PodcastEpisodeRecord } from '@/api/podcasts'
import { finishedEpisodeStatus } from '@/api/status_codes'

/** Returns how much of an episode the user has heard, from 0 to 1. */
export const getListenedFraction = ({ progress_audio_listen_status: status, progress }: PodcastEpisodeRecord) =>
  status === finishedEpisodeStatus ? 1 : Math.round(progress ?? 0) / 100

export const truncateTitle = (title: string | null | undefined, maxLength: number) =>
  title && title.length > maxLength ? `${title.slice(0, maxLength)}...` : title

/** Shortens "00:12:30" to "12:30". */
export const removeZeroHours = (duration?: string | null) => duration?.replace(/^00:/, '')
