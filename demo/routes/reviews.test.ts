/*
 * Tests the client's review functions against the demo routes in one process: the stubbed `fetch`
 * hands each request to the Hono app, so no network is needed. All cases share one state and one
 * session.
 */
import { Hono } from 'hono'
import { expect, test, vi } from 'vitest'
import { fetchReviews, postReview, type ReviewedContentKind } from '@/api/reviews'
import { dispatch } from '@/core/state'
import { createApiMiddleware } from '../http'
import { createDemoState } from '../state'
import { createReviewRoutes } from './reviews'

const academy = createDemoState(600)
const server = new Hono().use(createApiMiddleware(academy)).route('/', createReviewRoutes(academy))
vi.stubGlobal('fetch', (path: string, options: RequestInit) => server.request(path, options))
dispatch('common/SET_ACCESS_TOKEN', [academy.startSession(academy.users.ana).access_token, '', ''])

test.each<ReviewedContentKind>(['courses', 'live_classes', 'podcasts', 'presentials', 'trails', 'webinars'])(
  '%s: a review is saved for the right item, and the user’s own review is on every page',
  async (kind) => {
    const record = academy[kind].find(1)
    // Reset first, so that the check below passes only if posting the review sets the flag.
    record.starred = false
    await postReview(kind, 1, { stars: 4, comment: 'Useful' })
    expect(record.starred).toBe(true)
    expect(await fetchReviews(kind, 1, 1)).toMatchObject({ totalPages: 2, userReview: { stars: 4 } })
    // The array must have exactly one element: the sixth review, at five per page.
    expect(await fetchReviews(kind, 1, 2)).toMatchObject({ comments: [{}], userReview: { stars: 4 } })
  },
)
