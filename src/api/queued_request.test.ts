import { expect, it, vi } from 'vitest'
import { sendQueuedRequest } from './queued_request'

it.each([
  ['form', 'current_time=5'],
  ['json', '{"current_time":5}'],
] as const)('a progress report (%s) also reaches the server if the user closes the tab', async (as, body) => {
  const fetch = vi.fn(async (_url: string, _options: RequestInit) => new Response('{}'))
  vi.stubGlobal('fetch', fetch)
  await sendQueuedRequest({ path: '/modules/:id/', ids: { id: 7 }, fields: { current_time: 5 }, as })
  const [url, options] = fetch.mock.calls[0]!
  expect([url, options.keepalive, String(options.body)]).toEqual(['/modules/7/', true, body])
})
