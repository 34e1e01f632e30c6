import { onScopeDispose, ref } from 'vue'
import type { Id } from '@/api/records'
import { notify } from '@/core/notify'
import { withOverlay } from '@/core/overlay'
import { logFailure } from '@/core/reporting/log_failure'
import { getter } from '@/core/state'

interface Enrollable {
  id: Id
  is_self_subscribed: boolean
  is_subscribed: boolean
}

const isEnrolled = (record: Enrollable) => Boolean(record.is_self_subscribed || record.is_subscribed)

/**
 * One request both enrols and withdraws: sent twice, or by a record that is out of date, it does the opposite of what
 * the learner wants. So `toggle(record)` sends one at a time, and only while the server's record still says the same:
 * an answer may have been lost, or another window was quicker. `reload` then brings the page up to date.
 */
export function useEnrolment<T extends Enrollable>(read: (id: Id) => Promise<T>, send: (id: Id, learner: Id) => Promise<unknown>, reload: () => Promise<unknown>) {
  const isSending = ref(false)
  let isLeft = false
  onScopeDispose(() => { isLeft = true })

  async function toggle(shown: T) {
    if (isSending.value) return
    isSending.value = true
    await withOverlay(async () => {
      try {
        if (isEnrolled(await read(shown.id)) === isEnrolled(shown)) await send(shown.id, getter('common/id'))
      } catch (error) {
        logFailure(error)
        notify('negative', 'an_unexpected_error_has_occurred_try_again')
      }
      if (!isLeft) await reload()
    }, 'everywhere')
    isSending.value = false
  }

  return { isSending, toggle }
}
