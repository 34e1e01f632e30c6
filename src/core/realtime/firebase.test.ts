import { expect, it, vi } from 'vitest'
import { connectToRealtimeService } from './firebase'

const createToken = (uid: string) => `header.${btoa(JSON.stringify({ uid }))}.signature`

vi.mock('../reporting/log_error', () => ({ logError: () => {} }))
vi.mock('firebase/app', () => ({ initializeApp: () => ({}) }))
vi.mock('firebase/firestore', () => ({ getFirestore: () => ({}) }))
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
