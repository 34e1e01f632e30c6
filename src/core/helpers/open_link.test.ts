import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { router } from '../router'
import { openLink } from './open_link'

beforeAll(() => {
  for (const path of ['/', '/course/:id', '/:catchAll(.*)*']) router.addRoute({ path, component: {} })
})
afterEach(() => vi.restoreAllMocks())

function openWith(address: string, allowed = true) {
  const opened = { opener: window, location: { href: '' } }
  const open = vi.spyOn(window, 'open').mockReturnValue(allowed ? (opened as unknown as Window) : null)
  const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)
  const result = openLink(address)
  return { result, route: push.mock.calls[0]?.[0], shown: open.mock.calls.length ? opened : undefined }
}

const host = window.location.origin

it.each(['https://files.example/a.pdf', 'http://files.example/#/course/5', `${host}/files/a.pdf`, `${host}/files/a.pdf#/course/5`])('%s opens in a window without access to this one', (address) => {
  expect(openWith(address)).toEqual({ result: true, route: undefined, shown: { opener: null, location: { href: address } } })
  expect(openWith(address, false).result).toBe(false)
})

it.each(['javascript:alert(1)', ' JavaScript:alert(1)', 'data:text/html,x', 'itmss://store.example/', 'https://', '//', 'files.example/a.pdf', ''])('"%s" opens nothing', (address) => {
  expect(openWith(address)).toEqual({ result: false, route: undefined, shown: undefined })
})

it.each([
  [`${host}/#/course/5?x=1`, '/course/5?x=1'],
  ['http://localhost/index.html#/course/5?x=1', '/course/5?x=1'],
  ['#/course/5', '/course/5'],
  ['http://localhost/course/5/?x=1#top', '/course/5'],
  ['/course/5', '/course/5'],
  ['http://localhost', '/'],
])('%s follows its route', (address, route) => {
  expect(openWith(address)).toEqual({ result: true, route, shown: undefined })
})
