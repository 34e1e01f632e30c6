import { expect, it, vi } from 'vitest'
import { readForumTopic, readForumTopics } from './forum'

it('forum posts can still be read after their authors have closed their accounts', async () => {
  const post = { id: 1, author: null }
  vi.stubGlobal('fetch', async () => Response.json({ ...post, results: [post], answers: [post] }))
  const { results } = await readForumTopics(3, { page_size: 5, page: 1, unanswered: false, search: '' })
  const topic = await readForumTopic({ id: 3, topic_id: 1 })
  const posts = [...results, topic, ...topic.answers]
  expect(posts.map(({ author }) => author.name)).toEqual(['', '', ''])
})
