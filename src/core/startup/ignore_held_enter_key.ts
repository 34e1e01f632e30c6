/**
 * While the user holds the Enter key, the browser repeats the `keydown` event, and clicks the focused button or submits the
 * form each time. Ignores these repetitions, because they would send the same request again and again. Texts with several
 * lines still get one line break for each repetition.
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
