import { onScopeDispose } from 'vue'
import { isNavigationFailure, NavigationFailureType, useRouter } from 'vue-router'

/**
 * Calls `callback` after each navigation to the profile page while this page is already open.
 * Watching the route isn't enough, because a link in the user menu may lead to the same URL.
 */
export function useAfterProfileNavigation(callback: () => void) {
  const stopListening = useRouter().afterEach(({ name }, _from, failure) => {
    // If the back button only closes a dialog, `core/startup/back_button.ts` aborts the navigation.
    const isAborted = isNavigationFailure(failure, NavigationFailureType.aborted)
    if (name === 'profile' && !isAborted) callback()
  })
  onScopeDispose(stopListening)
}
