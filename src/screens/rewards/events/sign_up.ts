import { type ProgrammeEventRecord, toggleSignUp } from '@/api/programme_events'
import { notify } from '@/core/notify'
import { logFailure } from '@/core/reporting/log_failure'

/** Signs the participant up, or off again. The record follows the server's answer. */
export async function changeSignUp(event: ProgrammeEventRecord) {
  try {
    event.is_subscribed = (await toggleSignUp(event.id)).is_subscribed
  } catch (error) {
    logFailure(error)
    notify('negative', 'an_unexpected_error_has_occurred_try_again')
  }
}
