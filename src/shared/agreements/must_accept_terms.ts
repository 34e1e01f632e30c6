import { getter } from '@/core/state'

/**
 * Whether the user still has to accept the terms and conditions. Returns `false` until the user's
 * data and the tenant configuration are loaded.
 */
export function mustAcceptTerms() {
  // After a sign-out, the layout stays mounted for a moment. Don't ask the user again during this time.
  const isSignedIn = getter('common/id') !== ''
  return (
    isSignedIn && getter('params/register').use_accept_terms === true && !getter('common/accept_terms_and_conditions')
  )
}
