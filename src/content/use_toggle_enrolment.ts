import type { Id } from '@/api/records'
import { attempt } from '@/core/attempt'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { getter } from '@/core/state'
import { useIsUnmounted } from '@/shared/use_is_unmounted'
import { setServerFlag } from './set_server_flag'

/** In milliseconds. The server may need this long until the record contains the new state. */
const delayBeforeSecondCheck = 2_000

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
  const hasLeftPage = useIsUnmounted()

  async function isEnrolled(id: Id) {
    const record = await readRecord(id)
    return Boolean(record.is_self_subscribed)
  }

  /** Sends the request and returns the new state. The response doesn't contain the state, so the record is loaded. */
  async function sendAndCheck(id: Id, shouldEnrol: boolean) {
    await sendToggle(id, getter('common/id'))
    if ((await isEnrolled(id)) === shouldEnrol) return shouldEnrol
    await new Promise((resolve) => setTimeout(resolve, delayBeforeSecondCheck))
    return isEnrolled(id)
  }

  return async function toggleEnrolment({ id, is_self_subscribed }: T) {
    if (isSending) return
    isSending = true
    const shouldEnrol = !is_self_subscribed
    const changeEnrolment = () =>
      setServerFlag(
        shouldEnrol,
        () => isEnrolled(id),
        () => sendAndCheck(id, shouldEnrol),
      )
    await withLoadingOverlay(async () => {
      await attempt(changeEnrolment, 'an_unexpected_error_has_occurred_try_again')
      if (!hasLeftPage()) await reloadPage()
    }, 'everywhere')
    isSending = false
  }
}
