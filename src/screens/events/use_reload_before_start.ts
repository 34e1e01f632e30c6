import { watch } from 'vue'

/** Ten minutes before the start the doors open. */
const ahead = 10 * 60_000
/** Beyond it a browser's timer runs at once. */
const longestTimer = 2 ** 31 - 1

/** Loads an event once more when its doors open, in case its server says something new by then. */
export function useReloadBeforeStart(start: () => string | undefined, load: () => void) {
  watch(start, (begin, _, onCleanup) => {
    const wait = Date.parse(begin ?? '') - Date.now() - ahead
    if (!(wait > 0 && wait <= longestTimer)) return
    const timer = setTimeout(load, wait)
    onCleanup(() => clearTimeout(timer))
  }, { immediate: true })
}
