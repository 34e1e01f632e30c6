import { onBeforeUnmount, shallowRef } from 'vue'

const tick = 5000

/** The time as it goes on, for what opens while the page is shown. */
export function useNow() {
  const now = shallowRef(new Date())
  const timer = setInterval(() => { now.value = new Date() }, tick)
  onBeforeUnmount(() => clearInterval(timer))
  return now
}
