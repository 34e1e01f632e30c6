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

/** The fields that say whether the user likes or has bookmarked a record. Learning trails use `is_favorited`. */
type ToggleFlag = 'liked' | 'favorited' | 'is_favorited'

type ToggleableRecord = { id: Id; likes?: number } & { [Flag in ToggleFlag]?: boolean }

interface ToggleState {
  isOn: boolean
  /** Number of likes. Not used for bookmarks. */
  likes?: number
}

/**
 * Returns a function that toggles a field of a record, such as `liked`. The record changes at once,
 * before the response. After the last response, the record gets the state that the server has
 * confirmed. So a failed click is undone.
 */
export function useOptimisticToggle(flag: ToggleFlag, sendToggle: (recordId: Id) => Promise<LikeOrFavoriteReply>) {
  /** Records with running requests, and the last state that the server has confirmed. */
  const pendingToggles = new WeakMap<object, { requestCount: number; confirmedState: ToggleState }>()

  function setState(record: ToggleableRecord, { isOn, likes }: ToggleState) {
    record[flag] = isOn
    if (flag === 'liked') record.likes = likes
  }

  return async function toggle(record: ToggleableRecord) {
    const oldState: ToggleState = { isOn: Boolean(record[flag]), likes: record.likes }
    const likesChange = oldState.isOn ? -1 : 1
    const newState: ToggleState = {
      isOn: !oldState.isOn,
      likes: Math.max(0, (oldState.likes || 0) + likesChange),
    }
    setState(record, newState)

    const pending = pendingToggles.get(toRaw(record)) ?? { requestCount: 0, confirmedState: oldState }
    pendingToggles.set(toRaw(record), pending)
    pending.requestCount += 1
    await attempt(async () => {
      const response = await sendToggle(record.id)
      // Some responses contain only the number of likes.
      pending.confirmedState = {
        isOn: Boolean(response[flag] ?? newState.isOn),
        likes: response.likes ?? newState.likes,
      }
    })
    pending.requestCount -= 1
    if (pending.requestCount > 0) return
    pendingToggles.delete(toRaw(record))
    setState(record, pending.confirmedState)
  }
}

/**
 * Returns a function that likes an item or removes the like.
 * Example: `const toggleLike = useToggleLike('courses')`, then `toggleLike(course)`.
 */
export function useToggleLike(kind: ContentKindWithLikes, sendLike = (id: Id) => toggleLike(kind, id)) {
  return useOptimisticToggle('liked', async (id) => {
    const response = await sendLike(id)
    // If `likes` is 0, the server hasn't counted the likes. Ignore this number.
    return { ...response, likes: response.likes || undefined }
  })
}

/** Returns a function that bookmarks an item or removes the bookmark. */
export const useToggleFavorite = (kind: ContentKindWithFavorites, flag: 'favorited' | 'is_favorited' = 'favorited') =>
  useOptimisticToggle(flag, (id) => toggleFavorite(kind, id))
