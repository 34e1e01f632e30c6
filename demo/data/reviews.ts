import type { Id } from '@/api/records'
import type { Review } from '@/api/reviews'

const reviewers = [
  'Carla Nunes',
  'Diego Martins',
  'Elena Duarte',
  'Felipe Rocha',
  'Grace Almeida',
  'Hugo Lima',
  'Inês Prado',
]
const comments = [
  'Short, clear and useful on the very next day.',
  'Good examples. I would have liked more exercises.',
  '',
  'I finally understand why we do it this way.',
  'The film in the middle is worth the whole course.',
  'A bit long for a lunch break, but I came back for the rest.',
  'Recommended to the whole team.',
]

/** A stored review. */
export interface DemoReview extends Review {
  user_id: Id
}

/** Returns the initial reviews of a course, event or podcast. The id decides how many reviews there are (0 to 12). */
export const createReviews = (itemId: number): DemoReview[] =>
  Array.from({ length: (itemId * 5) % 13 }, (_, index) => ({
    user_id: 100 + index,
    user_name: reviewers[(itemId + index) % reviewers.length]!,
    user_image: index % 3 === 0 ? `/media/avatars/${(index % 6) + 3}.webp` : null,
    stars: 5 - ((itemId + index * 2) % 3),
    comment: comments[(itemId + index) % comments.length]!,
    evaluate_date: new Date(Date.UTC(2025, 11, 8 - index * 9)).toISOString(),
  }))

/** Returns the average rating, or `null` if there are no reviews. */
export const getAverageStars = (reviews: DemoReview[]) =>
  reviews.length ? reviews.reduce((sum, { stars }) => sum + stars, 0) / reviews.length : null
