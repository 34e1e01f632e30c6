import { expect, it, vi } from 'vitest'
import { loadService } from './load_service'

const connectToRealtimeService = vi.hoisted(() => vi.fn().mockRejectedValueOnce(new Error('offline')))
vi.mock('./demo_server', () => ({ connectToRealtimeService }))

it('the realtime service is loaded only once, but again after an error', async () => {
  await expect(loadService()).rejects.toThrow('offline')
  await Promise.all([loadService(), loadService()])
  expect(connectToRealtimeService).toHaveBeenCalledTimes(2)
})
