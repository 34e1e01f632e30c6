import { Timestamp } from 'firebase/firestore'
import { expect, it, vi } from 'vitest'
import { connectToRealtimeService } from './firebase'

const createToken = (uid: string) => `header.${btoa(JSON.stringify({ uid }))}.signature`

vi.mock('../reporting/log_error', () => ({ logError: () => {} }))
vi.mock('firebase/app', () => ({ initializeApp: () => ({}) }))
/** What the client passes to Firestore's `onSnapshot`. */
let subscription: { onChange: (snapshot: object) => void; onError: (error: Error) => void }
vi.mock('firebase/firestore', () => ({
  getFirestore: () => ({}),
  doc: () => ({}),
  onSnapshot: (_: object, onChange: typeof subscription.onChange, onError: typeof subscription.onError) => {
    subscription = { onChange, onError }
  },
  Timestamp: class {
    toDate = () => new Date(0)
  },
}))
vi.mock('firebase/auth', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  initializeAuth: () => ({ authStateReady: async () => {}, currentUser: { uid: '1' } }),
  signInWithCustomToken: async () => {
    throw new Error('Firebase is busy')
  },
}))

it('if Firebase rejects a renewed token, its session continues, but not for another user', async () => {
  const service = await connectToRealtimeService()
  expect(await service.signIn(createToken('1'))).toBe('1')
  await expect(service.signIn(createToken('2'))).rejects.toThrow('Firebase is busy')
  expect(await service.resume(createToken('1'))).toBe('1')
  await expect(service.resume(createToken('2'))).rejects.toThrow('Firebase is busy')
})

it('a document arrives with dates, and is unavailable without a connection or permission, but not if it doesn’t exist', async () => {
  const service = await connectToRealtimeService()
  const events: unknown[] = []
  service.watchDocument(
    'webcast/1',
    (fields) => events.push(fields),
    () => events.push('unavailable'),
  )
  const receive = (fields: object | undefined, fromCache: boolean) =>
    subscription.onChange({ exists: () => Boolean(fields), data: () => fields, metadata: { fromCache } })

  const timestamp = new Timestamp(0, 0)
  receive({ sentAt: timestamp, items: [{ sentAt: timestamp, text: 'Hi' }] }, true)
  receive(undefined, true)
  receive(undefined, false)
  subscription.onError(new Error('permission-denied'))
  const sentAt = new Date(0)
  expect(events).toEqual([{ sentAt, items: [{ sentAt, text: 'Hi' }] }, 'unavailable', undefined, 'unavailable'])
})
