/*
 * Supplies the home page with the sections of the user's selected company and with a calendar that
 * merges four sources: webinars, live classes, face-to-face classes and general entries. Each
 * source passes through the same seven-day window, which starts at the date in the request. The
 * routes only read the shared state.
 */
import dayjs from 'dayjs'
import { Hono } from 'hono'
import type { CalendarReply } from '@/api/home'
import { createCalendarEntries } from '../data/home'
import { createHttpError, getSignedInUser } from '../http'
import type { DemoState } from '../state'

/** Routes for the home page: the sections, and the calendar of the next seven days. */
export const createHomePageRoutes = (state: DemoState) =>
  new Hono()
    .get('/clients/client_layouts/', (context) => {
      // A company without configured sections still gets the `home` layout, with no items.
      const { id_user_client_selected: companyId } = getSignedInUser(context).record
      return context.json([
        { slug: 'home', items: (state.homePageSections[String(companyId)] ?? []).map((slug) => ({ slug })) },
      ])
    })
    .get('/zandrel_calendar/', (context) => {
      const userId = getSignedInUser(context).record.id
      // `dayjs(undefined)` means now, but `dayjs(null)` is invalid. The `null` makes a missing
      // date end in the 400 below instead of a calendar that starts today.
      const firstDay = dayjs(context.req.query('date') ?? null)
      if (!firstDay.isValid()) throw createHttpError(400, { date: ['Required.'] })
      // The start is included and the end isn't: from Monday at 0:00, an event on Sunday at 23:59
      // is in, and one on the next Monday at 0:00 is out.
      const isInCalendar = (date: string) => !firstDay.isAfter(date) && firstDay.add(7, 'day').isAfter(date)
      // Picks the calendar's fields and turns the workload into a number, so `"2.50"` becomes 2.5.
      const toCalendarEvents = (events: CalendarReply['webcast'][number][]) =>
        events
          .filter(({ transmission_date }) => isInCalendar(transmission_date))
          .map(({ id, title, transmission_date, timezone, workload }) => ({
            id,
            title,
            transmission_date,
            timezone,
            workload: parseFloat(String(workload)),
          }))
      // Face-to-face classes are listed per date, not per class. A class with three dates, two of
      // them in the window, gives two entries with the same `presential_event`.
      return context.json({
        webcast: toCalendarEvents(state.webinars.getRecords(userId)),
        live_classes: toCalendarEvents(state.live_classes.getRecords(userId)),
        presential: state.presentials.getRecords(userId).flatMap(({ id, title, timezone, event_dates }) =>
          event_dates
            .filter(({ hr_start }) => isInCalendar(hr_start))
            .map(({ event_date, hr_start, hr_end }) => ({
              presential_event: id,
              title,
              event_date,
              hr_start,
              hr_end,
              timezone,
            })),
        ),
        calendar: createCalendarEntries().filter(({ date_start }) => isInCalendar(date_start)),
      } satisfies CalendarReply)
    })
