import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { createRealtimeService } from './realtime'

// Tests the client's realtime module together with the demo server's realtime database, without a network.

let server: ReturnType<typeof createRealtimeService>
/** Interrupts all open connections. */
let connectionLoss: AbortController
let isOffline = false

beforeEach(() => {
  server = createRealtimeService()
  connectionLoss = new AbortController()
  isOffline = false
  vi.resetModules()
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    if (isOffline) throw new TypeError('Failed to fetch')
    const response = await server.routes.request(url, { ...init, signal: null })
    const signal = AbortSignal.any([connectionLoss.signal, ...(init.signal ? [init.signal] : [])])
    return response.body
      ? new Response(response.body.pipeThrough(new TransformStream(), { signal }), response)
      : response
  })
})

async function storeRealtimeToken(token: string) {
  const { dispatch } = await import('@/core/state')
  dispatch('common/SET_ACCESS_TOKEN', ['', '', token])
}

/** Simulates a page reload by importing the realtime module again. The stored token signs the user in. */
async function openPage(storedToken = '') {
  await storeRealtimeToken(storedToken)
  return import('@/core/realtime')
}

/** Returns a callback and a list of all values that the callback has received. */
const createRecorder = <T>() => {
  const values: T[] = []
  return { values, callback: (value: T) => void values.push(value) }
}

type Page = Awaited<ReturnType<typeof openPage>>

/** Returns the id of the signed-in user, or an empty string if nobody is signed in. */
async function getUserId({ realtime }: Page) {
  let userId = ''
  await realtime.write(async (_, id) => {
    userId = id
  })
  return userId
}

describe('the realtime module', () => {
  it('sends documents to components that subscribed before the sign-in, but only documents that the user may read', async () => {
    const page = await openPage()
    const { realtime } = page
    server.realtime.set('notifications/7', { m: ['old'] })
    server.realtime.set('notifications/8', { m: ['secret'] })
    const ownDocuments = createRecorder()
    const otherDocuments = createRecorder()
    const component = effectScope()
    component.run(() => {
      realtime.watchDocument('notifications/7', ownDocuments.callback)
      realtime.watchDocument('notifications/8', otherDocuments.callback)
      realtime.watchDocument('timeline/', otherDocuments.callback)
    })
    expect([await getUserId(page), ownDocuments.values]).toEqual(['', []])

    await realtime.signIn(server.realtime.createToken(7))
    server.realtime.set('notifications/7', { m: ['new'] })
    await vi.waitFor(() => expect(ownDocuments.values).toEqual([{ m: ['old'] }, { m: ['new'] }]))
    expect([await getUserId(page), otherDocuments.values]).toEqual(['7', [undefined]])

    await realtime.signIn(server.realtime.createToken(8))
    expect([ownDocuments.values.at(-1), otherDocuments.values.at(-1)]).toEqual([undefined, { m: ['secret'] }])
    component.stop()
    server.realtime.set('notifications/8', { m: [] })
    await realtime.signOut()
    expect([await getUserId(page), otherDocuments.values.at(-1)]).toEqual(['', { m: ['secret'] }])

    await realtime.signIn(server.realtime.createToken(7))
    await expect(realtime.signIn('guessed')).rejects.toThrow('401')
    expect(await getUserId(page)).toBe('')
  })

  it('sends changes after a page reload', async () => {
    const { realtime } = await openPage(server.realtime.createToken(7))
    server.realtime.push('webcast_chat/5/public', { m: 'first', t: '2024-01-01T10:00:00Z' })
    server.realtime.push('webcast_chat/5/public', { m: 'without a time' })
    server.realtime.push('webcast_chat/6/public', { m: 'elsewhere', t: '2024-01-01T10:00:00Z' })
    const messages = createRecorder<{ m: string }[]>()
    realtime.watchCollection('webcast_chat/5/public', { by: 't', descending: true }, messages.callback)
    await vi.waitFor(() => expect(messages.values).toHaveLength(1))
    server.realtime.push('webcast_chat/5/public', { m: 'second', t: '2024-01-01T10:01:00Z' })
    await vi.waitFor(() => expect(messages.values.at(-1)?.map(({ m }) => m)).toEqual(['second', 'first']))
  })

  it('sends the first documents later if the server wasn’t available at the sign-in', async () => {
    const { realtime } = await openPage()
    const [early, late] = [createRecorder(), createRecorder()]
    realtime.watchDocument('notifications/7', early.callback)
    const token = server.realtime.createToken(7)
    await storeRealtimeToken(token)
    isOffline = true
    await expect(realtime.signIn(token)).rejects.toThrow()
    isOffline = false
    realtime.watchDocument('webcast/5', late.callback)
    await vi.waitFor(() => expect([early.values, late.values]).toEqual([[undefined], [undefined]]))
  })

  it('saves the user’s online status in the right order after a lost connection', async () => {
    const { realtime, serverTimePlaceholder } = await openPage(server.realtime.createToken(7))
    const writing: Promise<unknown>[] = []
    const stop = realtime.watchConnection((isConnected) => {
      writing.push(
        realtime.write(({ add }) =>
          add('webcast_user_status/5/7', { st: isConnected ? 'on' : 'off', dt: serverTimePlaceholder, we: 5 }),
        ),
      )
    })
    await vi.waitFor(() => expect(writing).toHaveLength(1))
    isOffline = true
    connectionLoss.abort()
    connectionLoss = new AbortController()
    await vi.waitFor(() => expect(writing).toHaveLength(2))
    isOffline = false
    await vi.waitFor(() => expect(writing).toHaveLength(3), 3000)
    stop()
    await Promise.all(writing)
    const records = server.realtime.list('webcast_user_status/5/7')
    expect(records.map(({ st }) => st)).toEqual(['on', 'off', 'on'])
    expect(Date.parse(String(records[0]?.dt))).toBeGreaterThan(0)
    await expect(realtime.write(({ write }) => write('webcast_user_online/8', {}))).rejects.toThrow('403')
  })

  it('saves documents that were written just before a sign-out, and signs out without delay if the connection is lost', async () => {
    const page = await openPage(server.realtime.createToken(7))
    const writeOffline = () =>
      void page.realtime.write(({ add }, user) => add(`webcast_user_status/6/${user}`, { st: 'off' }))
    writeOffline()
    await page.realtime.signOut()
    expect(server.realtime.list('webcast_user_status/6/7')).toEqual([{ st: 'off' }])

    await page.realtime.signIn(server.realtime.createToken(7))
    isOffline = true
    writeOffline()
    await storeRealtimeToken('')
    await page.realtime.signOut()
    isOffline = false
    expect(await getUserId(page)).toBe('')
  })
})
