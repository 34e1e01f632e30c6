import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, reactive } from 'vue'
import { toggleLike as sendLike } from '@/api/likes'
import { $http } from '@/core/http'
import { useSetFieldsOnAllCards, useToggleFavorite, useToggleLike } from './use_like_and_favorite'

const post = vi.spyOn($http, 'post')
vi.spyOn(console, 'error').mockImplementation(() => {})
beforeEach(() => void post.mockReset())

/** Mocks `$http.post`. Returns a function that waits for the next request. The test can then resolve or reject this request. */
function mockPendingRequests() {
  const requests: { resolve: (data: object) => void; reject: (error: Error) => void }[] = []
  post.mockImplementation(
    () =>
      new Promise((resolve, reject) => requests.push({ resolve: (data) => resolve({ status: 200, data }), reject })),
  )
  return () => vi.waitUntil(() => requests.shift())
}

test('a click on the like button changes the number of likes at once, and the response corrects the number', async () => {
  const [course, toggleLike, getRequest] = [
    reactive<{ id: number; liked: boolean; likes?: number }>({ id: 7, liked: false }),
    useToggleLike((id) => sendLike('courses', id)),
    mockPendingRequests(),
  ]
  const click = toggleLike(course)
  expect(course).toMatchObject({ liked: true, likes: 1 })
  ;(await getRequest()).resolve({ liked: true, likes: 7 })
  await click
  expect(course).toMatchObject({ liked: true, likes: 7 })

  const secondClick = toggleLike(Object.assign(course, { likes: 1 }))
  ;(await getRequest()).resolve({ liked: false, likes: 0 })
  await secondClick
  expect(course).toMatchObject({ liked: false, likes: 0 })
})

test('if a like fails, the course gets the last state that the server has confirmed, after the last response', async () => {
  const [course, toggleLike, getRequest] = [
    reactive({ id: 7, liked: false, likes: 3 }),
    useToggleLike((id) => sendLike('courses', id)),
    mockPendingRequests(),
  ]
  const clicks = [toggleLike(course), toggleLike(course), toggleLike(course)]
  ;(await getRequest()).resolve({ liked: true, likes: 5 })
  ;(await getRequest()).reject(new Error('Server error'))
  // The first two requests are answered, but the user has clicked three times.
  expect(course).toMatchObject({ liked: true, likes: 4 })
  ;(await getRequest()).reject(new Error('Server error'))
  await Promise.all(clicks)
  expect(course).toMatchObject({ liked: true, likes: 5 })
})

test('two cards for the same course change together, and show in the end what the server has saved', async () => {
  const cards = [reactive({ id: 7, liked: false, likes: 3 }), reactive({ id: '7', liked: false, likes: 3 })]
  const getRequest = mockPendingRequests()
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
  const getLikes = () => cards.map(({ liked, likes }) => [liked, likes])

  const clicks = [clickFirst!()]
  expect(getLikes()).toEqual([
    [true, 4],
    [true, 4],
  ])
  clicks.push(clickSecond!())
  expect(getLikes()).toEqual([
    [false, 3],
    [false, 3],
  ])
  ;(await getRequest()).reject(new Error('Server error'))
  ;(await getRequest()).reject(new Error('Server error'))
  await Promise.all(clicks)
  expect(getLikes()).toEqual([
    [false, 3],
    [false, 3],
  ])
})

test('a bookmark doesn’t change the number of likes, and is removed again if the request fails', async () => {
  const [trail, getRequest] = [reactive({ id: 7, is_favorited: true, likes: 3 }), mockPendingRequests()]
  const click = useToggleFavorite('trails', 'is_favorited')(trail)
  expect(trail).toEqual({ id: 7, is_favorited: false, likes: 3 })
  ;(await getRequest()).reject(new Error('Server error'))
  await click
  expect(trail).toEqual({ id: 7, is_favorited: true, likes: 3 })
})
