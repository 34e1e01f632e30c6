import { LocalStorage, type SessionStorage } from 'quasar'
import { logError } from './reporting/log_error'

/** Saves a value in the local storage or the tab's session storage. If the storage is full, the app continues without the saved value. */
export function saveLocally(
  key: string,
  value: string | object | null,
  storage: LocalStorage | SessionStorage = LocalStorage,
) {
  try {
    storage.set(key, value)
  } catch (error) {
    logError(error)
  }
}
