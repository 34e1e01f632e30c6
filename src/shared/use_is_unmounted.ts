import { onScopeDispose } from 'vue'

/**
 * Returns a function that tells whether the component has been unmounted. Use it after an `await`: if the user has
 * left the page during a request, the response must not open another page.
 */
export function useIsUnmounted() {
  let isUnmounted = false
  onScopeDispose(() => {
    isUnmounted = true
  })
  return () => isUnmounted
}
