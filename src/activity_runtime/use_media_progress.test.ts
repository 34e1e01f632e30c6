import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { $eventBus } from '@/core/event_bus'
import { useMediaProgress } from './use_media_progress'

const savedPositions: unknown[] = []
/** Without a session, the server rejects the progress. */
let isSignedIn = true
const save = (position: unknown) => isSignedIn && savedPositions.push(position)
vi.mock('./use_activity_progress', () => ({
  useActivityProgress: () => ({
    updateStore: () => {},
    reportProgress: ({ current_time }: ActivityRecord) => save(current_time),
    reportFinished: () => save('finished'),
  }),
}))

beforeEach(() => {
  vi.useFakeTimers()
  savedPositions.length = 0
  isSignedIn = true
})
afterEach(() => vi.useRealTimers())

/** What happens while the lesson is open. A number is the position that the player has reached, in seconds. */
type Step = number | 'play' | 'pause' | 'end' | '15 seconds pass' | 'sign out'

// The lesson is 900 seconds long. On an earlier visit, the user has stopped at 300, or has finished the lesson.
it.each<[type: string, state: 'started' | 'finished', steps: Step[], expected: unknown[]]>([
  // Before the file has loaded, there is no position.
  ['audio', 'started', ['play'], []],
  ['youtube', 'started', ['play'], []],
  ['audio', 'started', [300], []],
  ['audio', 'started', [300, 310, 20], [20]],
  ['audio', 'started', ['play', 310, 'pause', 'play', 320, '15 seconds pass', 330, 'sign out'], [310, 320, 330]],
  // In an uploaded video, the furthest position counts.
  ['video', 'started', [300, 310, 20], [310]],
  ['video', 'started', ['play', 310, 'pause', 'play', 320, '15 seconds pass', 330, 'sign out'], [310, 320, 330]],
  // At the end, browsers also fire `pause`.
  ['video', 'started', ['play', 900, 'pause', 'end', 'play', 5], ['finished']],
  ['video', 'finished', ['play', 10, 'pause'], []],
  // On YouTube, the latest position counts, also after the lesson is finished.
  ['youtube', 'finished', ['play', 10, 'pause', 900, 'end'], [10, 900]],
])('a lesson (%s) that the user has %s before: %j and leaving saves %j', (type_slug, state, steps, expected) => {
  const activity = { type_slug, current_time: 300, user_watch: state === 'finished' } as ActivityRecord
  let progress!: ReturnType<typeof useMediaProgress>
  const lesson = createApp({
    setup() {
      progress = useMediaProgress(activity)
      return () => null
    },
  })
  lesson.mount(document.createElement('div'))
  expect(progress.getStartPosition()).toBe(state === 'finished' ? 0 : 300)
  const actions = {
    play: progress.onPlay,
    pause: progress.onPause,
    end: progress.onEnded,
    '15 seconds pass': () => vi.advanceTimersByTime(15_000),
    'sign out': () => {
      $eventBus.emit('sessionEnds', [])
      isSignedIn = false
    },
  }
  for (const step of steps) {
    if (typeof step === 'number') progress.onTimeUpdate(step, 900)
    else actions[step]()
  }
  // The user opens another app, then returns and leaves the lesson.
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValueOnce('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  lesson.unmount()
  expect(savedPositions).toEqual(expected)
})
