import { onBeforeUnmount } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { goesOnAt } from '@/shared/media/goes_on_at'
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
  const { patch, report, complete } = useProgress(activity)
  let position = 0
  let furthest = 0
  let total = 0
  /** Where the learner left off. What is finished starts again. */
  const startsAt = activity.user_watch ? 0 : activity.current_time ?? 0
  let lastSaved = startsAt
  let isDone = Boolean(activity.user_watch)
  let hasPlayed = false
  let timer: ReturnType<typeof setInterval> | undefined
  let completion: ReturnType<typeof complete> | undefined

  const fields = () => ({ current_time: position, total_time: total || '' })

  async function save() {
    // Still loading: the saved position must not be lost.
    if (!position) return
    const mayReport = reportsWhenDone || (!isDone && position >= lastSaved)
    const reached = position
    if (mayReport) {
      lastSaved = reached
      if (!(await report(fields()))) return
    }
    patch({ current_time: reached })
  }

  const stopTimer = () => clearInterval(timer)

  // A closed tab, or an app that the phone puts away, gives no other sign.
  const putAway = () => { if (document.visibilityState === 'hidden' && position > lastSaved) void save() }
  document.addEventListener('visibilitychange', putAway)

  onBeforeUnmount(() => {
    document.removeEventListener('visibilitychange', putAway)
    stopTimer()
    completion?.hurry()
    if (!reportsOnLeaving) return
    if (reportsWhenDone) return void save()
    if (isDone || lastSaved > position) return
    patch({ current_time: position })
    void report(fields())
  })

  return {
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
      if (position - lastSaved > pauseAfter || (pauseAfter === 0 && position > 0)) void save()
    },
    end() {
      stopTimer()
      if (isDone) {
        lastSaved = total
        patch({ current_time: total })
        if (reportsWhenDone) void save()
        return
      }
      isDone = true
      patch({ current_time: position, user_watch: true })
      completion = complete(fields())
    },
  }
}
