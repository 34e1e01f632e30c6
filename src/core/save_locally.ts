import { LocalStorage } from 'quasar'
import { logError } from './reporting/log_error'

/** Saves a value in the local storage. If the storage is full, the app continues without the saved value. */
export function saveLocally(key: string, value: string | object | null) {
  try {
    LocalStorage.set(key, value)
  } catch (error) {
    logError(error)
  }
}
