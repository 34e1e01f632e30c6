import { onBeforeUnmount } from 'vue'

/** Runs when the page is hidden: a closed tab, or an app that the phone puts away, gives no other sign. */
export function usePutAway(act: () => void) {
  const follow = () => { if (document.visibilityState === 'hidden') act() }
  document.addEventListener('visibilitychange', follow)
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', follow))
}
