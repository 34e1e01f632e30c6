import {
  type ProgrammeEventRecord,
  readRewardsProgrammeEvents,
  toggleRewardsProgrammeEventSignUp,
} from '@/api/rewards_programme_events'
import { attempt } from '@/core/attempt'
import { setServerFlag } from '@/content/set_server_flag'

/**
 * Signs the user up for an event, or cancels the sign-up. Then updates `is_subscribed` of the event.
 * After an error, the event stays unchanged, and the user sees a notification.
 */
export async function toggleEventSignUp(event: ProgrammeEventRecord) {
  const shouldBeSignedUp = !event.is_subscribed
  async function readState() {
    const events = await readRewardsProgrammeEvents()
    return events.find(({ id }) => id === event.id)?.is_subscribed
  }
  const toggleState = async () => (await toggleRewardsProgrammeEventSignUp(event.id)).is_subscribed

  await attempt(async () => {
    await setServerFlag(shouldBeSignedUp, readState, toggleState)
    event.is_subscribed = shouldBeSignedUp
  }, 'an_unexpected_error_has_occurred_try_again')
}
