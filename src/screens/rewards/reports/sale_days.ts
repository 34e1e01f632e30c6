import { $dateUtil } from '@/core/helpers/dates'

const daysBack = 15

/** From when to when a sale may have been, as YYYY-MM-DD: since the campaign's start, else since half a month ago. */
export function saleDays(campaignStart: string | null | undefined, now = new Date()) {
  const earliest = new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysBack)
  // A campaign begins on its day in UTC, wherever the participant is.
  const start = $dateUtil.fDateDBDatePicker($dateUtil.fDateNoTimezone(campaignStart))
  return { first: start || $dateUtil.fDateDB(earliest), last: $dateUtil.fDateDB(now) }
}
