import { t } from '@/texts'
import { $dateUtil } from '@/core/helpers/dates'

/** Returns the start of an event in the event's time zone: date, time and UTC offset. */
export const formatEventStart = (start: string | null, timezone: string) =>
  start &&
  `${$dateUtil.fDateTimezoneFormated(start, timezone)} ${t('at')} ${$dateUtil.fTimeTimezoneFormated(start, timezone)} (GMT${$dateUtil.timezoneHuman(timezone, start)})`
