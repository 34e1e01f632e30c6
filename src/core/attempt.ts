import type { MessageKey } from '@/texts'
import { notify, withdrawFailures } from './notify'
import { logFailure } from './reporting/log_failure'

/** Does it, and says whether it was done. A failure is logged, and told to the learner where there is a notice. */
export async function attempt(work: () => unknown, notice?: MessageKey, icon?: string) {
  const begunAt = performance.now()
  try {
    await work()
    if (notice) withdrawFailures(begunAt)
    return true
  } catch (error) {
    logFailure(error)
    if (notice) notify('negative', notice, icon)
    return false
  }
}
