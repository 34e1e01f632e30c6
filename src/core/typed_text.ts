import { isNativeApp } from './native_app'
import { sharedSession } from './state'

/** The text field with the longest text that the user has typed. */
let longestField: HTMLInputElement | undefined
document.addEventListener('input', (event) => {
  const field = event.target as HTMLInputElement
  // Checkboxes and file inputs fire a plain `Event`, not an `InputEvent`.
  const isTyping = event instanceof InputEvent
  // Search fields are ignored: a search term is quickly typed again.
  if (isTyping && field.type !== 'search' && getText(field).length >= getTypedText().length) longestField = field
})

/** `textContent` is the text of a rich text editor. */
const getText = (field: HTMLInputElement) => field.value || field.textContent

/** Returns the longest text that the user has typed, as long as its form is open. */
export function getTypedText() {
  // After the user has sent a form, it is removed or disabled.
  if (!longestField?.isConnected || longestField.disabled) return ''
  return getText(longestField)
}

/** Call this before something that fires `beforeunload`, but loses no text. Then the browser doesn't ask the user. */
export function forgetTypedText() {
  longestField = undefined
}

// `useUnsentInput` only keeps a text until the tab is closed. So let the browser ask the user before a long text is lost. But if
// the user has signed out in another tab, this tab must reload. And in the native app, this event only means that a link opens in
// the phone's browser.
window.addEventListener('beforeunload', (event) => {
  if (getTypedText().length > 100 && !sharedSession.isReloading() && !isNativeApp) event.preventDefault()
})
