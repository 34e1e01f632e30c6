import dayjs from 'dayjs'
import type { CalendarReply } from '@/api/home'
import { toIsoDate, saoPauloTimeZone } from './events'

/** Returns the sections of each company's home page in display order, by company id. */
export const createHomePageSections = (): Record<string, string[]> => ({
  1: [
    'hero_search_trainings',
    'keep_watching',
    'carousel_campaings',
    'online_training',
    'events',
    'news',
    'categories_training',
    'trails',
    'webcasts',
    'live_classes',
    'podcasts',
    'surveys',
    'featured_rewards',
    'library',
  ],
  2: [
    'search',
    'banner',
    'trails',
    'categories_training',
    'keep_watching',
    'news',
    'events',
    'online_training',
    'library',
  ],
})

/** Returns calendar entries that aren't events of the platform. Companies add such entries themselves. */
export const createCalendarEntries = (): CalendarReply['calendar'] =>
  (
    [
      [0, 12, 'Lunch with the management'],
      [2, 12, 'Tasting of the winter range'],
    ] as const
  ).map(([days, hour, title]) => {
    const date_start = toIsoDate([days, hour], saoPauloTimeZone)
    return {
      title,
      date: date_start.slice(0, 10),
      date_start,
      date_end: dayjs(date_start).add(1, 'hour').toISOString(),
      timezone: saoPauloTimeZone,
    }
  })
