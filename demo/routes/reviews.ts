/*
 * Keeps the reviews of content items in memory. Both handlers get their list from `getReviews`,
 * which creates an item's reviews on first use and then returns the same array, so a posted review
 * appears in the next GET. Posting also updates the item's own record.
 */
import type { NewReview } from '@/api/reviews'
import { createReviews, type DemoReview, getAverageStars } from '../data/reviews'
import { createHttpError, getRequestBody, paginate } from '../http'
import type { ContentRepository, ContentRecord } from '../kinds/content_repository'
import { createContentOperationRoutes } from '../kinds/operation_routes'
import type { DemoState } from '../state'

/** Reviews with stars and a comment. Users can review each course, event or podcast once. */
export function createReviewRoutes(state: DemoState) {
  // Keyed by repository first, because an id such as 1 can occur in several content kinds.
  const reviewsByRepository = new Map<ContentRepository, Map<number, DemoReview[]>>()

  function getReviews(repository: ContentRepository, { id }: ContentRecord) {
    const reviewsByItem = reviewsByRepository.get(repository) ?? new Map<number, DemoReview[]>()
    reviewsByRepository.set(repository, reviewsByItem)
    const reviews = reviewsByItem.get(id) ?? createReviews(id)
    reviewsByItem.set(id, reviews)
    return reviews
  }

  return createContentOperationRoutes(state, {
    'GET reviews': ({ context, repository, record, user }) => {
      const reviews = getReviews(repository, record)
      const { results, ...pageInfo } = paginate(context, reviews, 5)
      // The names of both fields depend on the content kind. The user's own review is looked up in
      // the full list instead of the page, so page 2 contains it too.
      const { allReviews, ownReview } = repository.options.reviewFields!
      return {
        ...pageInfo,
        results: {
          [allReviews]: results,
          [ownReview]: reviews.find(({ user_id }) => user_id === user.record.id) ?? {},
        },
      }
    },
    'POST review': ({ context, repository, record, user }) => {
      const { id, full_name, user_image } = user.record
      const { stars = 0, comment = '' } = getRequestBody<NewReview>(context)
      const reviews = getReviews(repository, record)
      const hasReviewed = reviews.some(({ user_id }) => user_id === id)
      // Negating the range also rejects text that isn't a number, because comparisons with `NaN`
      // are false. Missing stars become 0 and fail as well.
      if (!(stars >= 1 && stars <= 5) || hasReviewed)
        throw createHttpError(400, { detail: 'The stars are missing, or the user has already written a review.' })
      // The newest review goes first, so it's on page 1.
      reviews.unshift({
        user_id: id,
        user_name: full_name,
        user_image,
        stars,
        comment,
        evaluate_date: new Date().toISOString(),
      })
      record.starred = true
      // Has to follow the insertion, so that the average includes the new stars.
      record.avg_stars = getAverageStars(reviews)
    },
  })
}
