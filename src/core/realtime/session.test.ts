import { expect, it, vi } from 'vitest'
import { router } from '../router'
import { dispatch } from '../state'
import { realtime } from '.'
import type { RealtimeService } from './service'

const service = vi.hoisted(() => ({
  isLoaded: false,
  /** In this test, the token is the user's id. */
  signIn: async (token: string) => {
    if (token === 'rejected') throw new Error('rejected')
    return token
  },
  resume: vi.fn(async (token: string) => token),
  signOut: vi.fn(async () => void service.log.push('sign-out')),
  /** The authors of all writes, and the sign-outs. */
  log: [] as string[],
  watchDocument: vi.fn(() => service.unsubscribe),
  unsubscribe: vi.fn(),
}))

vi.mock('./load_service', () => ({
  isServiceAvailable: true,
  isServiceLoaded: () => service.isLoaded,
  loadService: async () => Object.assign(service, { isLoaded: true }) as unknown as RealtimeService,
}))
vi.mock('../reporting/log_error')

// These tests share one session, so their order matters.

it('live data is written in the name of the user who is signed in at that time, also after a failed write', async () => {
  const write = () =>
    realtime.write(async (_, userId) => {
      await new Promise((resolve) => setTimeout(resolve))
      service.log.push(userId)
    })
  const failToWrite = () => realtime.write(() => Promise.reject(new Error('offline')))

  void realtime.signIn('ana')
  realtime.watchDocument('notifications/1', () => {})
  await expect(failToWrite()).rejects.toThrow('offline')
  void write()
  // A sign-in link signs in another user without a sign-out.
  await realtime.signIn('bruno')
  await write()
  expect(service.log).toEqual(['ana', 'bruno'])
  expect([service.watchDocument.mock.calls.length, service.unsubscribe.mock.calls.length]).toEqual([2, 1])

  await expect(realtime.signIn('rejected')).rejects.toThrow('rejected')
  await write()
  await realtime.signIn('carla')
  // The sign-out waits for this write.
  void write()
  await realtime.signOut()
  await write()
  expect(service.log).toEqual(['ana', 'bruno', 'sign-out', 'carla', 'sign-out'])
})

it('after a reload, a sign-out also ends the session that the service has saved, although its code isn’t loaded yet', async () => {
  service.signOut.mockClear()
  service.isLoaded = false
  dispatch('common/SET_ACCESS_TOKEN', ['', '', 'ana'])
  await realtime.signOut()
  expect(service.signOut).toHaveBeenCalledOnce()
})

it('if the service can’t be reached after a reload, live data arrives as soon as the user opens the next page', async () => {
  service.watchDocument.mockClear()
  service.resume.mockRejectedValueOnce(new Error('offline'))
  dispatch('common/SET_ACCESS_TOKEN', ['', '', 'ana'])
  await new Promise((resolve) =>
    realtime.watchDocument(
      'notifications/1',
      () => {},
      () => resolve('unavailable'),
    ),
  )
  expect(service.watchDocument).not.toHaveBeenCalled()
  router.addRoute({ path: '/news', component: {} })
  await router.push('/news')
  await vi.waitFor(() => expect(service.watchDocument).toHaveBeenCalled())
})
