import { $eventBus } from '@/core/event_bus'
import { realtime } from '@/core/realtime'
import { logFailure } from '@/core/reporting/log_failure'
import { router } from '@/core/router'
import { dispatch } from '@/core/state'

/**
 * The one end of a session, whoever ends it. When the server does, what it hasn't taken yet waits for the learner's
 * next session.
 */
export function endSession() {
  $eventBus.emit('sessionEnds', [])
  dispatch('common/SET_ACCESS_TOKEN', ['', '', ''])
  dispatch('common/SET_DATE_REQUEST_USER_DATA', [''])
  dispatch('common/SET_WEBSERVICE_TOKEN', [''])
  realtime.signOut().catch(logFailure)
  // The guard of that page empties the user record.
  void router.replace({ name: 'login' })
}

/** The learner signs out, or refuses what has to be accepted. */
export function endSessionAndShowSignIn() {
  $eventBus.emit('signsOut', [])
  endSession()
}
