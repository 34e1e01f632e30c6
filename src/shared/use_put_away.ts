import { onBeforeUnmount } from 'vue'
import { useBus } from '@/core/event_bus'

/** Runs when the session ends, and when the page is hidden: a closed tab, or an app that the phone puts away, gives no other sign. */
export function usePutAway(act: () => void) {
  const follow = () => { if (document.visibilityState === 'hidden') act() }
  document.addEventListener('visibilitychange', follow)
  useBus('sessionEnds', act)
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', follow))
}
