import { watch } from 'vue'
import { now } from '@/core/now'

/**
 * Calls `reload` when one of the given times (in milliseconds) has passed, even if the device was
 * asleep at that time.
 */
export function useReloadAtTimes(getTimestamps: () => number[], reload: () => void) {
  watch(now, (currentTime, previousTime) => {
    const hasTimePassed = getTimestamps().some((time) => time > previousTime.getTime() && time <= currentTime.getTime())
    if (hasTimePassed) reload()
  })
}
