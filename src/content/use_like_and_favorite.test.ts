import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, reactive } from 'vue'
import { toggleLike as sendLike } from '@/api/likes'
import { $http } from '@/core/http'
import { useSetFieldsOnAllCards, useToggleFavorite, useToggleLike } from './use_like_and_favorite'

const post = vi.spyOn($http, 'post')
vi.spyOn(console, 'error').mockImplementation(() => {})
beforeEach(() => void post.mockReset())

/** Mocks `$http.post`. The test can resolve or reject the returned requests in any order. */
function mockPendingRequests() {
  const requests: { resolve: (data: object) => void; reject: (error: Error) => void }[] = []
  post.mockImplementation(
    () =>
      new Promise((resolve, reject) => requests.push({ resolve: (data) => resolve({ status: 200, data }), reject })),
  )
  return requests
}

test('a click on the like button changes the number of likes at once, and the response corrects the number', async () => {
  const [course, toggleLike, requests] = [
    reactive<{ id: number; liked: boolean; likes?: number }>({ id: 7, liked: false }),
    useToggleLike((id) => sendLike('courses', id)),
    mockPendingRequests(),
  ]
  const click = toggleLike(course)
  expect(course).toMatchObject({ liked: true, likes: 1 })
  requests[0]!.resolve({ liked: true, likes: 7 })
  await click
  expect(course).toMatchObject({ liked: true, likes: 7 })

  const secondClick = toggleLike(Object.assign(course, { likes: 1 }))
  requests[1]!.resolve({ liked: false, likes: 0 })
  await secondClick
  expect(course).toMatchObject({ liked: false, likes: 0 })
})

test('if a like fails, the course gets the last state that the server has confirmed, after the last response', async () => {
  const [course, toggleLike, requests] = [
    reactive({ id: 7, liked: false, likes: 3 }),
    useToggleLike((id) => sendLike('courses', id)),
    mockPendingRequests(),
  ]
  const clicks = [toggleLike(course), toggleLike(course), toggleLike(course)]
  requests[0]!.resolve({ liked: true, likes: 4 })
  requests[2]!.reject(new Error('Server error'))
  await clicks[2]
  expect(course).toMatchObject({ liked: true, likes: 4 })
  requests[1]!.reject(new Error('Server error'))
  await clicks[1]
  expect(course).toMatchObject({ liked: true, likes: 4 })
})

test('two cards for the same course show what the server has saved last, also if the responses are late or missing', async () => {
  const cards = [reactive({ id: 7, liked: false, likes: 3 }), reactive({ id: '7', liked: false, likes: 3 })]
  const requests = mockPendingRequests()
  const [clickFirst, clickSecond] = cards.map((card) => {
    let toggleLike!: ReturnType<typeof useToggleLike>
    createApp({
      setup() {
        const setFields = useSetFieldsOnAllCards('courses', () => card)
        toggleLike = useToggleLike((id) => sendLike('courses', id), 'courses', setFields)
        return () => null
      },
    }).mount(document.createElement('div'))
    return () => toggleLike(card)
  })
  const expectLikes = (likes: number) => expect(cards).toMatchObject([1, 2].map(() => ({ liked: likes === 4, likes })))

  // The user adds a like on one card, and removes it on the other. The first response arrives last.
  let clicks = [clickFirst!(), clickSecond!()]
  requests[1]!.resolve({ liked: false, likes: 3 })
  requests[0]!.resolve({ liked: true, likes: 4 })
  await Promise.all(clicks)
  expectLikes(3)

  clicks = [clickFirst!()]
  expectLikes(4)
  clicks.push(clickSecond!())
  for (const { reject } of requests.slice(2)) reject(new Error('Server error'))
  await Promise.all(clicks)
  expectLikes(3)
})

test('a bookmark doesn’t change the number of likes, and is removed again if the request fails', async () => {
  const [trail, requests] = [reactive({ id: 7, is_favorited: true, likes: 3 }), mockPendingRequests()]
  const click = useToggleFavorite('trails', 'is_favorited')(trail)
  expect(trail).toEqual({ id: 7, is_favorited: false, likes: 3 })
  requests[0]!.reject(new Error('Server error'))
  await click
  expect(trail).toEqual({ id: 7, is_favorited: true, likes: 3 })
})
