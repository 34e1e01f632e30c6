import { t } from '@/texts'
import { $dateUtil } from '@/core/helpers/dates'

/** Day, hour and offset of an event's start, in its own time zone; nothing where it isn't known. */
export const momentOf = (date: string | null, timezone: string) =>
  date && `${$dateUtil.fDateTimezoneFormated(date, timezone)} ${t('at')} ${$dateUtil.fTimeTimezoneFormated(date, timezone)} (GMT${$dateUtil.timezoneHuman(timezone, date)})`
