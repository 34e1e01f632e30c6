import type { PresentialEventRecord } from '@/api/events'
import { t, tCount, translateServerText } from '@/texts'
import { formatEventStart } from '@/content/events/format_event_start'
import type { FactListItem } from '@/content/FactList.vue'
import { $dateUtil } from '@/core/helpers/dates'
import { $hasRanking } from '@/core/helpers/ranking'
import type { EventPageData } from './event_page_data'

/** Returns the facts in the banner of an event: its type, its date and, if the company uses points, its points. */
export function getEventFacts(pageData: EventPageData): FactListItem[] {
  const facts: FactListItem[] = [
    { icon: 'fal fa-tag', label: t('type'), value: translateServerText(getEventType(pageData)) },
    getDateFact(pageData),
  ]
  if ($hasRanking()) {
    const score = pageData.event.score ?? 0
    facts.push({ icon: 'fal fa-trophy', label: t('points'), value: score, unit: tCount('point', score) })
  }
  return facts
}

function getEventType({ kind, event }: EventPageData) {
  switch (kind) {
    case 'presentials':
      return event.presential_event_type_slug
    case 'webinars':
      return event.webcast_type_slug
    case 'live_classes':
      return event.type_slug
  }
}

function getDateFact({ kind, event }: EventPageData): FactListItem {
  if (kind === 'presentials') return getSessionDatesFact(event)
  const { transmission_date, timezone } = event
  return {
    icon: 'fal fa-calendar',
    label: t('transmission_date'),
    value: timezone ? $dateUtil.fDateTimeTimezoneFormated(transmission_date, timezone) : '',
  }
}

/** Returns the date of the first session of a face-to-face class. A tooltip shows the dates of the others. */
function getSessionDatesFact({ event_dates, timezone }: PresentialEventRecord): FactListItem {
  const [firstStart, ...otherStarts] = (event_dates ?? []).map(({ hr_start }) => hr_start)
  const firstDay = $dateUtil.fDateTimezoneFormated(firstStart, timezone)
  const fact = { icon: 'fal fa-calendar', label: t('class_date') } as const
  if (!otherStarts.length) return { ...fact, value: firstDay }
  return {
    ...fact,
    value: `${firstDay}\n${tCount('and_more_dates', otherStarts.length, { dates: otherStarts.length })}`,
    tooltip: otherStarts.map((start) => formatEventStart(start, timezone)).join('\n'),
  }
}
