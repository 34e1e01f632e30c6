import { onBeforeUnmount } from 'vue'
import { useRoute } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import type { CourseIds } from '@/api/courses'
import { deliverCompletion, patchActivity, reportProgress } from './progress'

const saveEvery = 15_000
const endTolerance = 1

interface Rules {
  /** A pause is reported once the learner is this many seconds past the last report. */
  pauseAfter: number
  /** Reports go on when the activity is already done. */
  reportsWhenDone: boolean
  reportsOnLeaving: boolean
}

/** Where to go on; from the start when it was finished or left at its end. */
export function resumePosition({ user_watch, current_time }: ActivityRecord, total = Infinity) {
  const saved = current_time ?? 0
  return user_watch || saved >= total - endTolerance ? 0 : saved
}

/** Saves the position of a playing medium: every 15 seconds, at a pause, at the end and on leaving. */
export function useMediaProgress(activity: ActivityRecord, { pauseAfter, reportsWhenDone, reportsOnLeaving }: Rules) {
  const ids = { ...useRoute().params } as CourseIds
  let position = 0
  let furthest = 0
  let total = 0
  let lastSaved = activity.user_watch ? 0 : activity.current_time ?? 0
  let isDone = Boolean(activity.user_watch)
  let hasPlayed = false
  let timer: ReturnType<typeof setInterval> | undefined
  let completion: ReturnType<typeof deliverCompletion> | undefined

  const fields = () => ({ current_time: position, total_time: total || '' })

  async function save() {
    // Still loading: the saved position must not be lost.
    if (!position) return
    const mayReport = reportsWhenDone || (!isDone && position >= lastSaved)
    const reached = position
    if (mayReport) {
      lastSaved = reached
      if (!(await reportProgress(activity, ids, fields()))) return
    }
    patchActivity(activity, { current_time: reached })
  }

  const stopTimer = () => clearInterval(timer)

  onBeforeUnmount(() => {
    stopTimer()
    completion?.hurry()
    if (!reportsOnLeaving) return
    if (reportsWhenDone) return void save()
    if (isDone || lastSaved > position) return
    patchActivity(activity, { current_time: position })
    void reportProgress(activity, ids, fields())
  })

  return {
    /** The furthest second that the learner has played or saved. */
    reached: () => Math.max(furthest, lastSaved),
    isDone: () => isDone,
    time(now: number, length: number) {
      position = now
      furthest = Math.max(furthest, now)
      total = length
    },
    /** The first time, it goes on where the learner left off, if the player can. */
    play(seek?: (seconds: number) => void) {
      if (!hasPlayed && lastSaved && !isDone) seek?.(resumePosition(activity, total || Infinity))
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
        patchActivity(activity, { current_time: total })
        if (reportsWhenDone) void save()
        return
      }
      isDone = true
      patchActivity(activity, { current_time: position, user_watch: true })
      completion = deliverCompletion(activity, ids, fields())
    },
  }
}
