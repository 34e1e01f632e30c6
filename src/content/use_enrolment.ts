import { ref, toRaw } from 'vue'
import { withOverlay } from '@/core/overlay'
import { logFailure } from '@/core/reporting/log_failure'

/**
 * One request both enrols and withdraws: sent twice, or by a record that is out of date, it does the opposite of what
 * the learner wants. So `toggle(record)` sends one at a time, and once for each record: as long as no fresh one is
 * there, a press only asks for it again.
 *
 * `reload` puts a new record in the place of the old one. Where one of the two brings the same record up to date, it
 * gives `true`.
 */
export function useEnrolment<T extends object>(send: (record: T) => Promise<unknown>, reload: (record: T) => Promise<unknown>) {
  const isSending = ref(false)
  const outOfDate = new WeakSet<object>()

  async function toggle(record: T) {
    if (isSending.value) return
    isSending.value = true
    const own = toRaw(record)
    await withOverlay(async () => {
      const wasSent = outOfDate.has(own)
      outOfDate.add(own)
      const isFresh = (!wasSent && await send(record).catch(logFailure) === true) || await reload(record).catch(logFailure) === true
      if (isFresh) outOfDate.delete(own)
    }, 'everywhere')
    isSending.value = false
  }

  return { isSending, toggle }
}
