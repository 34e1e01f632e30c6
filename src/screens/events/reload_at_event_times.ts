import { watch } from 'vue'
import type { PresentialSessionRecord } from '@/api/event_contents'
import type { EventKind } from '@/api/events'
import { type AnyEventRecord, getEventKindConfig } from '@/content/events/event_kinds'
import { now } from '@/core/now'

// Reloads the open event at the times when the user may open other activities than before.

const oneMinute = 60_000
const fiveMinutes = 5 * oneMinute
const tenMinutes = 10 * oneMinute

/** Reloads a face-to-face class when one of its sessions starts or ends. */
export function useReloadAtSessionTimes(getSessions: () => PresentialSessionRecord[], reload: () => void) {
  const getReloadTimes = () =>
    getSessions()
      .flatMap(({ hr_start, hr_end }) => [Date.parse(hr_start), Date.parse(hr_end)])
      // If the device's clock is fast, the first reload comes too early.
      .flatMap((time) => [time, time + oneMinute, time + fiveMinutes])
  useReloadAtTimes(getReloadTimes, reload)
}

/** Reloads a webinar or live class ten minutes before the broadcast starts. */
export function useReloadBeforeStart(kind: EventKind, getEvent: () => AnyEventRecord | undefined, reload: () => void) {
  const getReloadTimes = () => {
    const event = getEvent()
    const startTimes = event ? getEventKindConfig(kind).getStartTimes(event) : []
    return startTimes.map((start) => Date.parse(start) - tenMinutes)
  }
  useReloadAtTimes(getReloadTimes, reload)
}

/** Calls `reload` when one of the times (in milliseconds) has passed, even if the device was asleep at that time. */
function useReloadAtTimes(getTimes: () => number[], reload: () => void) {
  watch(now, (currentTime, previousTime) => {
    const hasTimePassed = getTimes().some((time) => time > previousTime.getTime() && time <= currentTime.getTime())
    if (hasTimePassed) reload()
  })
}
