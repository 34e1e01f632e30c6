/**
 * While the user holds the Enter key, the browser clicks the focused button or submits the form again and again. This
 * function prevents that, so that the same request isn't sent several times. It also hides these events from the app's own
 * listeners. In text areas, the key still repeats.
 */
export function ignoreHeldEnterKey() {
  document.addEventListener(
    'keydown',
    (event) => {
      const isInControl = event.target instanceof HTMLElement && event.target.matches('button, a, input, [role=link]')
      if (event.repeat && event.key === 'Enter' && isInControl) {
        event.preventDefault()
        event.stopPropagation()
      }
    },
    true,
  )
}
