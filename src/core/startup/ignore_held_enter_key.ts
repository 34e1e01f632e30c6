/**
 * While the user holds the Enter key, the browser clicks the focused button or submits the form again and again. This
 * function prevents that, so that the same request isn't sent several times. In text areas, the key still repeats.
 */
export function ignoreHeldEnterKey() {
  document.addEventListener(
    'keydown',
    (event) => {
      const isInControl = event.target instanceof HTMLElement && event.target.matches('button, a, input')
      if (event.repeat && event.key === 'Enter' && isInControl) event.preventDefault()
    },
    true,
  )
}
