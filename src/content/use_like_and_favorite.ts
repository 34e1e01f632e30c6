import {
  type ContentKindWithFavorites,
  type ContentKindWithLikes,
  type LikeOrFavoriteReply,
  toggleFavorite,
} from '@/api/likes'
import type { Id } from '@/api/records'
import { attempt } from '@/core/attempt'
import { $eventBus, useEventBusListener } from '@/core/event_bus'

interface LikeableRecord {
  id: Id
  liked?: boolean
  likes?: number
}

interface RecordWithFavorite {
  id: Id
  favorited?: boolean
  /** Learning trails use this field instead of `favorited`. */
  is_favorited?: boolean
}

type SetFields = <T extends { id: Id }>(record: T, fields: Partial<T>) => void

/**
 * Returns a function that likes a record, or removes the like. If the content can have several cards, pass its `kind` and the
 * function from `useSetFieldsOnAllCards`.
 */
export function useToggleLike(
  sendLike: (id: Id) => Promise<LikeOrFavoriteReply>,
  kind?: ContentKindWithLikes,
  setFields?: SetFields,
) {
  const update = useOptimisticUpdate<LikeableRecord>(kind, setFields)
  return (record: LikeableRecord) => {
    const liked = !record.liked
    const likes = Math.max(0, (record.likes || 0) + (liked ? 1 : -1))
    return update(record, { liked, likes }, async () => {
      const response = await sendLike(record.id)
      // Some responses contain only the number of likes.
      return { liked: Boolean(response.liked ?? liked), likes: response.likes ?? likes }
    })
  }
}

/** Returns a function that bookmarks a record, or removes the bookmark. */
export function useToggleFavorite(
  kind: ContentKindWithFavorites,
  flag: 'favorited' | 'is_favorited',
  setFields?: SetFields,
) {
  const update = useOptimisticUpdate<RecordWithFavorite>(kind, setFields)
  return (record: RecordWithFavorite) => {
    const isFavorite = !record[flag]
    return update(record, { [flag]: isFavorite }, async () => {
      const response = await toggleFavorite(kind, record.id)
      return { [flag]: Boolean(response[flag] ?? isFavorite) }
    })
  }
}

/**
 * Returns a function that changes fields of a card's record, and of the other cards for the same content. For example, a started
 * course has a card in "Keep watching" and one in the list, each with its own record.
 */
export function useSetFieldsOnAllCards(kind: ContentKindWithLikes, getRecord: () => { id: Id }): SetFields {
  useEventBusListener('likeOrFavoriteChanged', (change) => {
    const record = getRecord()
    if (change.kind === kind && String(change.id) === String(record.id)) Object.assign(record, change.fields)
  })
  return (record, fields) => {
    // The listener above isn't enough for this record. It ends with the card, which may disappear before the response arrives.
    Object.assign(record, fields)
    $eventBus.emit('likeOrFavoriteChanged', { kind, id: record.id, fields })
  }
}

interface PendingUpdate {
  latestRequest: Promise<unknown>
  /** The fields as the server has last saved them. */
  savedFields: object
}

/** The updates of cards with running requests. All cards for the same content share one update, because a click changes them all. */
const pendingCardUpdates = new Map<string, PendingUpdate>()

/**
 * Returns a function that changes fields of a record at once, and then sends the change. `sendChange` returns the fields as
 * the server has saved them.
 *
 * The user may click again before the response arrives. Each request waits for the previous one, so that the last response contains
 * the latest state. The record only gets the saved fields after this response. If all requests have failed, it gets its old fields
 * again.
 */
function useOptimisticUpdate<T extends { id: Id }>(kind?: ContentKindWithLikes, setFields: SetFields = Object.assign) {
  const pendingUpdates = kind ? pendingCardUpdates : new Map<string, PendingUpdate>()

  return async function update(record: T, newFields: Partial<T>, sendChange: () => Promise<Partial<T>>) {
    const fieldNames = Object.keys(newFields) as (keyof T)[]
    const key = [kind, record.id, ...fieldNames].join()
    const oldFields = Object.fromEntries(fieldNames.map((name) => [name, record[name]]))
    const pending = pendingUpdates.get(key) ?? { latestRequest: Promise.resolve(), savedFields: oldFields }
    pendingUpdates.set(key, pending)
    setFields(record, newFields)

    const sendRequest = () =>
      attempt(async () => {
        pending.savedFields = await sendChange()
      })
    const request = pending.latestRequest.then(sendRequest)
    pending.latestRequest = request
    await request
    if (request !== pending.latestRequest) return
    pendingUpdates.delete(key)
    setFields(record, pending.savedFields)
  }
}
