import type { ActivityRecord } from '@/api/activities'

/** In minutes around the start. */
const opensBefore = 20
const closesAfter = 180

/** Whether a class can be joined now. It is called live from the day on which it is announced. */
export function joinWindow({ status, date_class, transmission_date }: Pick<ActivityRecord, 'status' | 'date_class' | 'transmission_date'>, now: Date) {
  if (status !== 1 && status !== 5) return 'ended'
  const minutes = (Date.parse(date_class || transmission_date || '') - now.getTime()) / 60_000
  if (minutes < -closesAfter) return 'ended'
  return minutes > opensBefore ? 'waiting' : 'open'
}
