import { createContentOperationRoutes } from '../kinds/operation_routes'
import type { DemoState } from '../state'

/** Routes for likes and bookmarks. The first request adds a like, and the second request removes the like. */
export const createLikeRoutes = (state: DemoState) =>
  createContentOperationRoutes(state, {
    'POST like': ({ record }) => {
      record.liked = !record.liked
      record.likes = (record.likes ?? 0) + (record.liked ? 1 : -1)
      return { liked: record.liked, likes: record.likes }
    },
    'POST favorite': ({ record }) => {
      const field = 'is_favorited' in record ? 'is_favorited' : 'favorited'
      record[field] = !record[field]
      return { [field]: record[field] }
    },
  })
