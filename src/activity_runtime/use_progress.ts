import type { ActivityRecord } from '@/api/activities'
import { postProgress } from '@/api/courses'
import { holdStep } from '@/content/activities/under_way'
import { $eventBus } from '@/core/event_bus'
import { logFailure } from '@/core/reporting/log_failure'
import { dispatch, getter } from '@/core/state'
import { usePlace } from './place'

const retryPause = 15_000

/** What a player does with what the learner has reached: notes it in the list, and tells the server. */
export function useProgress(activity: ActivityRecord) {
  const { context: { store }, ids } = usePlace()

  /** Lays the patch over the activity in the list, if the list still holds it. */
  const patch = (change: Partial<ActivityRecord>) => dispatch(`${store}/SET_ACTIVITY_DATA`, [activity, change])

  /** For activities that are done once the server knows: marks it here too, and has the lists loaded again. */
  function markDone() {
    const own = (getter(`${store}/activities`) as ActivityRecord[]).find(({ type_activity, type_id }) => type_activity === activity.type_activity && type_id === activity.type_id)
    if (own?.user_watch) return
    patch({ user_watch: true })
    $eventBus.emit('getActivities', [])
  }

  /** Reports how far the learner has come. A failure is only noted: the next report tells the same and more. */
  async function report(fields: Record<string, unknown> = {}) {
    const release = holdStep(activity, fields)
    try {
      // Of most reports the server answers nothing.
      return (await postProgress(ids, { ...fields, id_group_training_module: activity.type_id })) || {}
    } catch (error) {
      logFailure(error)
      return undefined
    } finally {
      release()
    }
  }

  /**
   * Sends the report that completes the activity until the server has it, also after the learner has moved on,
   * and only then has the lists loaded again: earlier they would come back with "not done".
   */
  function complete(fields: Record<string, unknown> = {}) {
    const learner = getter('common/id')
    const release = holdStep(activity, { user_watch: true })
    let timer: ReturnType<typeof setTimeout> | undefined
    let isSending = false
    let isOver = false

    async function send() {
      if (isSending || isOver) return
      clearTimeout(timer)
      // The next user must not report for the last one.
      isOver = getter('common/id') !== learner || !getter('common/access_token')
      if (isOver) return release()
      isSending = true
      isOver = (await report(fields)) !== undefined
      isSending = false
      if (!isOver) return void (timer = setTimeout(send, retryPause))
      release()
      $eventBus.emit('getActivities', [])
    }

    void send()
    /** Tries at once instead of at the next turn: the learner leaves. */
    return { hurry: () => void send() }
  }

  return { patch, markDone, report, complete }
}
