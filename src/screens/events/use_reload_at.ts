import { watch } from 'vue'
import { now } from '@/core/now'

/** Loads an event once more as each of these moments passes, also while the device sleeps, in case its server says something new by then. */
export function useReloadAt(moments: () => number[], load: () => void) {
  watch(now, (time, before) => {
    if (moments().some((moment) => moment > before.getTime() && moment <= time.getTime())) load()
  })
}
