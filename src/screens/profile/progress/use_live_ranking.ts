import { computed } from 'vue'
import type { Id } from '@/api/records'
import { joinStorageUrl } from '@/core/helpers/storage_url'
import { settings } from '@/core/settings'
import { getter } from '@/core/state'
import { useRealtimeDocument } from '@/shared/use_realtime_document'
import { type RankingEntry, toRankingRows } from './ranking'

const getUserImageUrl = (userId: Id) =>
  settings.userPictures && joinStorageUrl(settings.userPictures, `media/users/${userId}/images/50x50.jpg`)

/** The ranking of all users. The realtime database updates it whenever a score changes. */
export function useLiveRanking() {
  const { document, isLoading } = useRealtimeDocument<{ users?: RankingEntry[] }>('ranking', () =>
    getter('common/user_firebase_document'),
  )
  const rankingRows = computed(() => toRankingRows(document.value?.users ?? [], getUserImageUrl))
  return { rankingRows, isLoading }
}
