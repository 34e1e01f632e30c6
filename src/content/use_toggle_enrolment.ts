import { onScopeDispose } from 'vue'
import type { Id } from '@/api/records'
import { attempt } from '@/core/attempt'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { getter } from '@/core/state'
import { setServerFlag } from './set_server_flag'

interface CourseOrTrail {
  id: Id
  /** Whether the user has enrolled themselves. Users can't withdraw if only the company has enrolled them. */
  is_self_subscribed: boolean
}

/**
 * Returns a function that enrols the user in a course or learning trail, or withdraws the enrolment.
 * It does the opposite of what the displayed record says, and then calls `reloadPage`.
 */
export function useToggleEnrolment<T extends CourseOrTrail>(
  readRecord: (id: Id) => Promise<T>,
  sendToggle: (id: Id, userId: Id) => Promise<unknown>,
  reloadPage: () => Promise<unknown>,
) {
  let isSending = false
  let hasLeftPage = false
  onScopeDispose(() => {
    hasLeftPage = true
  })

  return async (record: T) => {
    if (isSending) return
    isSending = true
    const shouldEnrol = !record.is_self_subscribed
    const isEnrolled = async () => Boolean((await readRecord(record.id)).is_self_subscribed)

    async function toggleEnrolment() {
      await sendToggle(record.id, getter('common/id'))
      // The response doesn't contain the new state, so load the record. Try twice, because the
      // server may need a moment.
      if ((await isEnrolled()) === shouldEnrol) return shouldEnrol
      await new Promise((resolve) => setTimeout(resolve, 2000))
      return isEnrolled()
    }

    await withLoadingOverlay(async () => {
      await attempt(
        () => setServerFlag(shouldEnrol, isEnrolled, toggleEnrolment),
        'an_unexpected_error_has_occurred_try_again',
      )
      if (!hasLeftPage) await reloadPage()
    }, 'everywhere')
    isSending = false
  }
}
