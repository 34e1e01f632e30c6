import { t } from '@/texts'
import { $dateUtil } from '@/core/helpers/dates'

/** Returns the start in the event's time zone, such as "25/12/2024 at 23:30 (GMT-03:00)". Empty without a date. */
export function formatEventStart(start: string | null, timezone: string) {
  if (!start) return ''
  const date = $dateUtil.fDateTimezoneFormated(start, timezone)
  const time = $dateUtil.fTimeTimezoneFormated(start, timezone)
  const utcOffset = $dateUtil.timezoneHuman(timezone, start)
  return `${date} ${t('at')} ${time} (GMT${utcOffset})`
}
