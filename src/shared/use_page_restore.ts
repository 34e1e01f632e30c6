import { onScopeDispose } from 'vue'

/**
 * Calls `onRestore` when the browser restores the page from its back/forward cache, for example after the back button.
 * The page then has its old state, but Safari has cancelled its requests and reset its audio files.
 */
export function usePageRestore(onRestore: () => void) {
  const onPageShow = ({ persisted }: PageTransitionEvent) => {
    if (persisted) onRestore()
  }
  window.addEventListener('pageshow', onPageShow)
  onScopeDispose(() => window.removeEventListener('pageshow', onPageShow))
}
