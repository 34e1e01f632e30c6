import { expect, it } from 'vitest'
import type { AnyEventRecord } from '@/content/events/event_kinds'
import { createEventPageData } from './event_page_data'
import { getEventFacts } from './get_event_facts'

const getDateFact = (kind: 'presentials' | 'webinars', event: Record<string, unknown>) => {
  const pageState = { now: new Date(), liveStatus: 0, isInTrail: false, isMobile: false }
  const record = { timezone: 'Asia/Tokyo', ...event } as unknown as AnyEventRecord
  return getEventFacts(createEventPageData(kind, record, pageState))[1]
}

it('the banner of an event shows its dates in the event’s time zone, not in the user’s', () => {
  const event_dates = [{ hr_start: '2031-07-01T22:30:00Z' }, { hr_start: '2031-07-08T22:30:00Z' }]
  expect(getDateFact('presentials', { event_dates })).toMatchObject({
    value: expect.stringContaining('07-02-2031'),
    tooltip: '07-09-2031 at 07:30 (GMT+09:00)',
  })
  expect(getDateFact('webinars', { transmission_date: '2031-07-01T22:30:00Z' })).toMatchObject({
    value: expect.stringContaining('07-02-2031 07:30'),
  })
})
