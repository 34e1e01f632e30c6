import { LocalStorage, SessionStorage } from 'quasar'
import { computed, type MaybeRefOrGetter, onBeforeUnmount, reactive, toValue } from 'vue'
import { isNativeApp } from '@/core/native_app'
import { isReloadedPage } from '@/core/router'
import { saveLocally } from '@/core/save_locally'
import { getCurrentUserId } from '@/core/state'

// Keeps what users have typed or selected but not sent, for example when they close a dialog or leave the page, or when the
// session expires. It is forgotten:
// - when the user signs out, or another user has signed in
// - when a visitor leaves the page, because the next visitor may be somebody else
// - when the tab is closed, but not when the native app ends

const itemName = 'unsent_input'
/** Phones often end the native app while the user is in another app. Its session storage is then lost. */
const storage = isNativeApp ? LocalStorage : SessionStorage

/**
 * The unsent input by user id. The id of visitors is empty. Phones with little memory reload the page when the user returns
 * from another app, so `storage` contains a copy.
 */
let inputsByUser: Record<string, Record<string, unknown>> = { ...storage.getItem<object>(itemName) }
// If a link has opened the app, the visitor may be somebody else.
if (!isReloadedPage) delete inputsByUser['']

/**
 * Returns a text that the user is typing, or other input, for `v-model`. Don't use this for passwords.
 *
 * `ids` tell which input it is, such as `['chat', webinarId]`. If you change the type of the input, change them too, because the
 * storage may contain input from an older version of the app.
 */
export function useUnsentInput<Input>(ids: MaybeRefOrGetter<unknown[]>, emptyInput: Input) {
  const userId = getCurrentUserId()
  const inputs = reactive((inputsByUser[userId] ??= {}))
  const getKey = () => JSON.stringify(toValue(ids))

  const isVisitor = !userId
  if (isVisitor) onBeforeUnmount(() => delete inputs[getKey()])

  return computed({
    get: () => (inputs[getKey()] ?? emptyInput) as Input,
    set: (input) => {
      inputs[getKey()] = input
      // If the user opens another app while a text is being sent, the text is removed when the page is already hidden.
      saveIfHidden()
    },
  })
}

/** Call this when the user signs out. What the old page still changes isn't saved. */
export function forgetUnsentInput() {
  inputsByUser = {}
  storage.removeItem(itemName)
}

// --- Saving the copy ---

/** Saving each change would make typing slow on old phones. Before a phone drops a page, the page is hidden. */
function saveIfHidden() {
  if (document.visibilityState !== 'hidden') return
  const userId = getCurrentUserId()
  // Forget the input of previous users. But while nobody is signed in, keep it: their session may have expired.
  if (userId) inputsByUser = { [userId]: inputsByUser[userId] ?? {} }
  saveLocally(itemName, inputsByUser, storage)
}
document.addEventListener('visibilitychange', saveIfHidden)
