import { dispatch } from '@/core/state'
import { emptyUser, userValues } from '@/core/state/modules/common'

/** Empties tokens and user record. What the next sign-in needs (saved address, saved token) stays. */
export function clearSession() {
  dispatch('common/SET_ACCESS_TOKEN', ['', '', ''])
  // It would keep the next session from being renewed.
  dispatch('common/SET_WEBSERVICE_TOKEN', [''])
  dispatch('common/SET_USER_DATA', userValues(emptyUser))
}
