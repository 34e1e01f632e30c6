import { expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { useRealtimeDocument } from './use_realtime_document'

/** The subscriptions, by the path of their document. */
const sendDocument: Record<string, (fields: object) => void> = {}
vi.mock('@/core/realtime', () => ({
  realtime: {
    watchDocument(path: string, onChange: (fields: object) => void) {
      sendDocument[path] = onChange
      return () => {}
    },
  },
}))

it('users who go from one webinar to another don’t see the status of the previous webinar', async () => {
  const id = ref(1)
  const { document } = effectScope().run(() => useRealtimeDocument('webcast', () => id.value))!
  sendDocument['webcast/1']!({ status: 'ended' })
  expect(document.value).toEqual({ status: 'ended' })
  id.value = 2
  await nextTick()
  expect(document.value).toBeUndefined()
})
