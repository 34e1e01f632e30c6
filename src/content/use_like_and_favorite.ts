import { toRaw } from 'vue'
import {
  type ContentKindWithFavorites,
  type ContentKindWithLikes,
  type LikeOrFavoriteReply,
  toggleFavorite,
  toggleLike,
} from '@/api/likes'
import { attempt } from '@/core/attempt'
import type { Id } from '@/api/records'

interface LikeableRecord {
  id: Id
  likes?: number
}

interface ToggleState {
  isOn: boolean
  likes?: number
}

/**
 * Returns a function that toggles a field of a record, such as `liked`. The record changes at once,
 * before the response. After the last response, the record gets the state that the server has
 * confirmed. So a failed click is undone.
 */
export function useOptimisticToggle(
  flagName: string,
  sendToggle: (recordId: Id) => Promise<LikeOrFavoriteReply>,
  { hasLikeCount }: { hasLikeCount: boolean },
) {
  /** Records with running requests, and the last state that the server has confirmed. */
  const pendingToggles = new WeakMap<object, { requestCount: number; confirmedState: ToggleState }>()

  return async <T extends LikeableRecord>(record: T) => {
    const fields = record as LikeableRecord & Record<string, unknown>
    const setState = ({ isOn, likes }: ToggleState) => {
      fields[flagName] = isOn
      if (hasLikeCount) fields.likes = likes
    }
    const oldState: ToggleState = { isOn: Boolean(fields[flagName]), likes: record.likes }
    const newState: ToggleState = {
      isOn: !oldState.isOn,
      likes: Math.max(0, (oldState.likes || 0) + (oldState.isOn ? -1 : 1)),
    }

    const pending = pendingToggles.get(toRaw(record)) ?? { requestCount: 0, confirmedState: oldState }
    pendingToggles.set(toRaw(record), pending)
    pending.requestCount += 1
    setState(newState)
    await attempt(async () => {
      const response = await sendToggle(record.id)
      // Some responses contain only the number of likes.
      pending.confirmedState = {
        isOn: Boolean(response[flagName] ?? newState.isOn),
        likes: response.likes ?? newState.likes,
      }
    })
    pending.requestCount -= 1
    if (pending.requestCount > 0) return
    pendingToggles.delete(toRaw(record))
    setState(pending.confirmedState)
  }
}

/**
 * Returns a function that likes an item or removes the like.
 * Example: `const toggleLike = useToggleLike('courses')`, then `toggleLike(course)`.
 */
export function useToggleLike(kind: ContentKindWithLikes, sendLike = (id: Id) => toggleLike(kind, id)) {
  return useOptimisticToggle(
    'liked',
    async (id) => {
      const response = await sendLike(id)
      // If `likes` is 0, the server hasn't counted the likes. Ignore this number.
      return { ...response, likes: response.likes || undefined }
    },
    { hasLikeCount: true },
  )
}

/**
 * Returns a function that bookmarks an item or removes the bookmark. `flagName` is the bookmark
 * field of the record.
 */
export const useToggleFavorite = (
  kind: ContentKindWithFavorites,
  flagName: 'favorited' | 'is_favorited' = 'favorited',
) => useOptimisticToggle(flagName, (id) => toggleFavorite(kind, id), { hasLikeCount: false })
