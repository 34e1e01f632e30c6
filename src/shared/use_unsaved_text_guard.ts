import { computed, type MaybeRefOrGetter, onBeforeUnmount, ref, toValue, watch } from 'vue'
import { router } from '@/core/router'
import { getter, sharedSession } from '@/core/state'

/** The `isUserWriting` functions of all mounted components that protect unsaved text. */
const isWritingChecks = new Set<() => boolean>()

/** Whether text that the user is writing would be lost if the page closes. Always false after a sign-out. */
export function hasUnsavedText() {
  // If the user signs out in another tab, this tab is reloaded.
  const hasSignedOut = getter('common/access_token') === '' || sharedSession.isReloading()
  if (hasSignedOut) return false
  return [...isWritingChecks].some((isUserWriting) => isUserWriting())
}

router.beforeEach(() => !hasUnsavedText())
window.addEventListener('beforeunload', (event) => {
  if (hasUnsavedText()) event.preventDefault()
})

/**
 * Protects unsaved text in a dialog: `const isWriting = useUnsavedTextGuard(isOpen, text)` and
 * `<BaseDialog :has-unsaved-text="isWriting">`. While the user is writing:
 * - Only the dialog's own buttons close the dialog.
 * - Navigation is blocked, including the back button.
 * - Links in texts open a new window.
 * - The browser asks for confirmation before the page is reloaded or closed.
 *
 * If the dialog opens with a text that `useUnsentInput` has kept, all this only starts when the user changes the text.
 */
export function useUnsavedTextGuard(isOpen: MaybeRefOrGetter<boolean>, text: MaybeRefOrGetter<string>) {
  const keptText = ref('')
  watch(
    () => toValue(isOpen),
    () => {
      keptText.value = toValue(text)
    },
    { immediate: true },
  )
  const isUserWriting = () => toValue(isOpen) && !['', keptText.value].includes(toValue(text))
  isWritingChecks.add(isUserWriting)
  onBeforeUnmount(() => isWritingChecks.delete(isUserWriting))
  return computed(isUserWriting)
}
