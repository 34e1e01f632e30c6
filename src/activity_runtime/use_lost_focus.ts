import { type ShallowRef, watch } from 'vue'

/** Where the pressed button has gone with its screen, the keyboard goes on in this element: when it comes, and when `shown` changes. */
export function useLostFocus(element: Readonly<ShallowRef<HTMLElement | null>>, shown?: () => unknown) {
  watch(() => [element.value, shown?.()], () => {
    if (document.activeElement === document.body) element.value?.focus({ preventScroll: true })
  }, { flush: 'post' })
}
