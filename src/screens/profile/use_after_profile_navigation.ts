import { onScopeDispose } from 'vue'
import { isNavigationFailure, NavigationFailureType, useRouter } from 'vue-router'

/**
 * Calls `onNavigation` each time a link leads to the profile page while this page is open. Watching
 * the route isn't enough, because a link in the user menu may lead to the same URL.
 */
export function useProfileNavigation(onNavigation: () => void) {
  const stopListening = useRouter().afterEach(({ name }, _from, failure) => {
    // The back button aborts the navigation if it only closes a dialog.
    const isAborted = isNavigationFailure(failure, NavigationFailureType.aborted)
    if (name === 'profile' && !isAborted) onNavigation()
  })
  onScopeDispose(stopListening)
}
