import { type ShallowRef, watch } from 'vue'

/**
 * If the focused button is removed from the page, moves the focus to `fallbackElement`. Otherwise
 * the Tab key would start at the top of the page. The focus is checked when `fallbackElement`
 * appears and when `getCurrentView` returns a new value.
 */
export function useRestoreLostFocus(
  fallbackElement: Readonly<ShallowRef<HTMLElement | null>>,
  getCurrentView?: () => unknown,
) {
  watch(
    () => [fallbackElement.value, getCurrentView?.()],
    () => {
      // When a page opens, `moveFocusToPage` focuses its `main` element.
      const isFocusLost = document.activeElement?.matches('body, main')
      if (isFocusLost) fallbackElement.value?.focus({ preventScroll: true })
    },
    { flush: 'post' },
  )
}
