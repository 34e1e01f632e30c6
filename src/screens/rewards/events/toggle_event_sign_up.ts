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

  async function readIsSignedUp() {
    const events = await readRewardsProgrammeEvents()
    return events.find(({ id }) => id === event.id)?.is_subscribed
  }
  async function toggleOnServer() {
    const { is_subscribed } = await toggleRewardsProgrammeEventSignUp(event.id)
    return is_subscribed
  }

  await attempt(async () => {
    await setServerFlag(shouldBeSignedUp, readIsSignedUp, toggleOnServer)
    event.is_subscribed = shouldBeSignedUp
  }, 'an_unexpected_error_has_occurred_try_again')
}
