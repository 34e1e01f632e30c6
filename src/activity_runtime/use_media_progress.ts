import { onBeforeUnmount } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { goesOnAt } from '@/shared/media/goes_on_at'
import { usePutAway } from '@/shared/use_put_away'
import { useProgress } from './use_progress'

const saveEvery = 15_000

interface Rules {
  /** A pause is reported once the learner is this many seconds past the last report. */
  pauseAfter: number
  /** Reports go on when the activity is already done. */
  reportsWhenDone: boolean
  reportsOnLeaving: boolean
}

/** Saves the position of a playing medium: every 15 seconds, at a pause, at the end and on leaving. */
export function useMediaProgress(activity: ActivityRecord, { pauseAfter, reportsWhenDone, reportsOnLeaving }: Rules) {
  const { patch, report, finish } = useProgress(activity)
  let position = 0
  let furthest = 0
  let total = 0
  /** Where the learner left off. What is finished starts again. */
  const startsAt = activity.user_watch ? 0 : activity.current_time ?? 0
  let lastSaved = startsAt
  let isDone = Boolean(activity.user_watch)
  let hasPlayed = false
  let timer: ReturnType<typeof setInterval> | undefined

  const fields = () => ({ current_time: position, total_time: total || '' })

  function save() {
    // Still loading: the saved position must not be lost.
    if (!position) return
    if (!reportsWhenDone && (isDone || position < lastSaved)) return patch({ current_time: position })
    lastSaved = position
    void report(fields())
  }

  const stopTimer = () => clearInterval(timer)

  usePutAway(() => { if (position > lastSaved) save() })

  onBeforeUnmount(() => {
    stopTimer()
    if (!reportsOnLeaving) return
    if (reportsWhenDone) save()
    else if (!isDone && lastSaved <= position) void report(fields())
  })

  return {
    patch,
    startsAt,
    position: () => position,
    /** The furthest second that the learner has played or saved. */
    reached: () => Math.max(furthest, lastSaved),
    isDone: () => isDone,
    time(now: number, length: number) {
      position = now
      furthest = Math.max(furthest, now)
      total = length
    },
    /** For players that can't be given a start: the first time, it goes on where the learner left off. */
    play(seek?: (seconds: number) => void) {
      if (!hasPlayed && startsAt) seek?.(goesOnAt(startsAt, total || Infinity))
      hasPlayed = true
      stopTimer()
      timer = setInterval(save, saveEvery)
    },
    pause() {
      stopTimer()
      // Media pause at their end too; that report is the end's.
      if (total && position >= total - 0.25) return
      if (position - lastSaved > pauseAfter || (pauseAfter === 0 && position > 0)) save()
    },
    end() {
      stopTimer()
      if (isDone) {
        lastSaved = total
        patch({ current_time: total })
        if (reportsWhenDone) save()
        return
      }
      isDone = true
      void finish(fields())
    },
  }
}
