import { onBeforeUnmount, ref } from 'vue'

/**
 * A countdown in seconds. Browsers slow down timers in background tabs, so the remaining time is
 * calculated from the system time.
 */
export function useCountdown() {
  const secondsLeft = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined

  const stop = () => clearInterval(timer)

  function start(seconds: number) {
    stop()
    const end = Date.now() + seconds * 1000
    const tick = () => {
      secondsLeft.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      if (secondsLeft.value === 0) stop()
    }
    timer = setInterval(tick, 250)
    tick()
  }

  onBeforeUnmount(stop)
  return { secondsLeft, start }
}
