import { expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { useMediaProgress } from './use_media_progress'

const savedPositions: unknown[] = []
vi.mock('./use_activity_progress', () => ({
  useActivityProgress: () => ({
    reportProgress: ({ current_time }: ActivityRecord) => savedPositions.push(current_time),
  }),
}))

// On an earlier visit, the position 300 was saved. Without a position, the file hasn't loaded yet.
it.each([
  ['audio', [], []],
  ['youtube', [], []],
  ['audio', [300], []],
  ['audio', [300, 310, 20], [20]],
  // In an uploaded video, the furthest position counts.
  ['video', [300, 310, 20], [310]],
])('a user who plays a lesson (%s) at %j and leaves saves the positions %j', (type_slug, positions, expected) => {
  savedPositions.length = 0
  const lesson = createApp({
    setup() {
      const { onTimeUpdate } = useMediaProgress({ type_slug, current_time: 300 } as ActivityRecord)
      for (const position of positions) onTimeUpdate(position, 900)
      return () => null
    },
  })
  lesson.mount(document.createElement('div'))
  // The user opens another app, then returns and leaves the lesson.
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValueOnce('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  lesson.unmount()
  expect(savedPositions).toEqual(expected)
})
