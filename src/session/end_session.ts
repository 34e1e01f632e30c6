import { $eventBus } from '@/core/event_bus'
import { realtime } from '@/core/realtime'
import { logFailure } from '@/core/reporting/log_failure'
import { router } from '@/core/router'
import { dispatch } from '@/core/state'

/** The one end of a session, whoever ends it: sign-out, a refused gate, a token that can't be renewed. */
export function endSession() {
  $eventBus.emit('sessionEnds', [])
  dispatch('common/SET_ACCESS_TOKEN', ['', '', ''])
  dispatch('common/SET_DATE_REQUEST_USER_DATA', [''])
  dispatch('common/SET_WEBSERVICE_TOKEN', [''])
  realtime.signOut().catch(logFailure)
}

/** The guard of the sign-in page then empties the user record. */
export function endSessionAndShowSignIn() {
  endSession()
  void router.replace({ name: 'login' })
}
