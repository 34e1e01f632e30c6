/*
 * Checks what an event's page offers at a given moment: banner buttons, clicks on activities,
 * evaluations, lock texts and the question for a review. Small builders turn a start time relative
 * to a fixed clock, plus a few differing fields, into page data through `createEventPageData`. The
 * tables then run that data through the dispatching functions in `event_rules.ts`, so they test
 * the choice by kind together with the rules behind it. Nothing here changes shared state, so the
 * cases don't depend on their order.
 */
import { expect, it } from 'vitest'
import type { ActivityRecord } from '@/api/activities'
import type { AnyEventRecord } from '@/content/events/event_kinds'
import { createEventPageData, type EventPageData } from '../event_page_data'
import { getEventActivityState, getEventBannerButtons, getEventEvaluationState } from './event_rules'
import { shouldAskForReview } from './should_ask_for_review'

/**
 * Offsets are in minutes, the same unit as the margins in the rules, so `day` is 1440.
 */
const hour = 60
const day = 24 * hour
/**
 * Noon leaves room on both sides: a class that began four hours ago is still on the same day,
 * while an offset of `day` always lands on another date.
 */
const now = new Date('2026-03-10T12:00:00-03:00')
const timezone = 'America/Sao_Paulo'
/**
 * Counts from the constant above, even if a case gives the page another `now`. In the midnight
 * case, `12 * hour - 5` is 715 minutes after noon, so the class starts at 23:55. The page's clock
 * says 00:05, ten minutes later but on the next day, so `startsToday` is false and only a status
 * label remains.
 */
const inMinutes = (minutes: number) => new Date(now.getTime() + minutes * 60_000).toISOString()

/**
 * The loose type lets a case set a date to `null` or leave out most of a record. The compiler
 * therefore doesn't check the names, and they must match the ones that the rules read.
 */
type EventFields = Record<string, unknown>
/**
 * Leaves out `registration`, so a case can't set it directly. It has to describe the registration
 * through the fields of the event.
 */
type PageState = Partial<Omit<EventPageData, 'event' | 'kind' | 'registration'>>

/**
 * The order of both spreads matters: the fields of a case replace the default time zone, and
 * `pageState` replaces the default clock, live status and device. The cast is needed because the
 * events contain just a few fields of a real record.
 */
const createPageData = (kind: EventPageData['kind'], event: EventFields, pageState: PageState): EventPageData =>
  createEventPageData(kind, { timezone, ...event } as unknown as AnyEventRecord, {
    now,
    liveStatus: 0,
    isInTrail: false,
    isMobile: false,
    ...pageState,
  })

// One function for each kind of event. `startsIn` is the number of minutes from now to the start.
const faceToFaceClass = (startsIn: number, fields: EventFields = {}, pageState: PageState = {}) =>
  createPageData(
    'presentials',
    {
      event_dates: [{ hr_start: inMinutes(startsIn), hr_end: inMinutes(startsIn + 3 * hour) }],
      status: 2,
      qty_vacancies: 5,
      ...fields,
    },
    pageState,
  )
/**
 * The default is a webinar that isn't live, as `liveStatus` stays 0. The banner cases for a
 * running or ended webinar set both `status` and `liveStatus`. A case with `transmission_date:
 * null` overrides the computed date, so its `startsIn` has no effect.
 */
const webinar = (startsIn: number, fields: EventFields = {}, pageState: PageState = {}) =>
  createPageData(
    'webinars',
    { transmission_date: inMinutes(startsIn), status: 2, webcast_type: 1, ...fields },
    pageState,
  )
/**
 * Both statuses are 1 by default, because the registration button only appears while `liveStatus`
 * is live. `liveStatus` comes before the spread, so `onPhone` keeps it at 1, and a case can still
 * replace it. With `liveStatus: 0`, a registered user on a desktop gets no button at all: the
 * continue button is hidden while `status` is live, and the registration button needs the current
 * status.
 */
const liveClass = (startsIn: number, fields: EventFields = {}, pageState: PageState = {}) =>
  createPageData(
    'live_classes',
    { transmission_date: inMinutes(startsIn), status: 1, type: 1, vacancies: 5, ...fields },
    { liveStatus: 1, ...pageState },
  )

const registeredForClass = { user_subscribed: true }
const registeredForWebinar = { webcast_user_subscribed: true }
/**
 * Also spread into the broadcast activity in the table of clicks. For live classes, the activity's
 * own field decides whether the broadcast opens: with `false` there, it stays locked although the
 * event says that the user is registered.
 */
const registeredForLiveClass = { live_class_user_subscribed: true }
/**
 * For live classes this reverses when the continue button is visible: phones show it until the
 * class has ended, desktops only when the class is no longer live.
 */
const onPhone = { isMobile: true }

// Each expected button is written as "label color target". The target is what a click opens.
it.each<[EventPageData, string[]]>([
  [faceToFaceClass(day), ['subscribe primary registration']],
  [faceToFaceClass(day, registeredForClass), ['unsubscribe secondary registration']],
  [faceToFaceClass(day, { qty_vacancies: 0 }), ['no_vacancy negative']],
  [faceToFaceClass(day, { ...registeredForClass, qty_vacancies: 0 }), ['unsubscribe secondary registration']],
  [faceToFaceClass(day, { ...registeredForClass, status: 7 }), ['canceled negative']],
  [faceToFaceClass(day, { ...registeredForClass, presential_event_type_slug: 'closed' }), ['registered positive']],
  [faceToFaceClass(-10, { status: 3 }), ['subscribe positive registration']],
  [faceToFaceClass(-10), ['transmission_finished positive registration']],
  [faceToFaceClass(-10, { ...registeredForClass, status: 3 }), ['in_progress positive registration']],
  [faceToFaceClass(-20, { ...registeredForClass, status: 4 }), ['in_progress positive']],
  [faceToFaceClass(-4 * hour, { ...registeredForClass, status: 4 }), ['intermission warning']],
  [faceToFaceClass(-20), []],
  // The class began ten minutes ago, but before midnight.
  [
    faceToFaceClass(
      12 * hour - 5,
      { ...registeredForClass, status: 3 },
      { now: new Date('2026-03-11T00:05:00-03:00') },
    ),
    ['in_progress positive'],
  ],
  [faceToFaceClass(day, { ...registeredForClass, presential_event_user_result_status: 1 }), []],
  [faceToFaceClass(0, { ...registeredForClass, event_dates: null }), []],

  [webinar(day), ['subscribe primary registration']],
  [webinar(day, registeredForWebinar), ['unsubscribe secondary registration']],
  [webinar(5, registeredForWebinar), ['continue primary broadcast', 'unsubscribe secondary registration']],
  // The host has started the webinar early, or the device's clock is slow.
  [
    webinar(5, { ...registeredForWebinar, status: 1 }, { liveStatus: 1 }),
    ['continue primary broadcast', 'unsubscribe secondary registration'],
  ],
  [webinar(-30, { ...registeredForWebinar, status: 1 }, { liveStatus: 1 }), ['live positive broadcast']],
  [
    webinar(-2 * day, { ...registeredForWebinar, status: 4 }, { liveStatus: 4 }),
    ['continue primary broadcast', 'watch negative broadcast'],
  ],
  [webinar(-2 * day, { ...registeredForWebinar, status: 1 }, { liveStatus: 1 }), ['watch positive broadcast']],
  [webinar(-30, registeredForWebinar, { isInTrail: true }), ['continue primary broadcast', 'live positive broadcast']],
  [webinar(5, { ...registeredForWebinar, webcast_type: 4 }), []],
  [webinar(-day, { ...registeredForWebinar, webcast_user_result_status: 1 }), []],
  [webinar(0, { ...registeredForWebinar, transmission_date: null }), ['unsubscribe secondary registration']],
  [
    webinar(0, { ...registeredForWebinar, transmission_date: null, status: 1 }, { liveStatus: 1 }),
    ['live positive broadcast'],
  ],
  [
    webinar(0, { ...registeredForWebinar, transmission_date: null, status: 4 }, { liveStatus: 4 }),
    ['continue primary broadcast', 'watch negative broadcast'],
  ],

  [liveClass(hour, registeredForLiveClass, { liveStatus: 0 }), []],
  [liveClass(20, registeredForLiveClass, onPhone), ['continue primary disabled', 'unsubscribe secondary registration']],
  [
    liveClass(10, registeredForLiveClass, onPhone),
    ['continue primary broadcast', 'unsubscribe secondary registration'],
  ],
  [liveClass(10, registeredForLiveClass), ['unsubscribe secondary registration']],
  [liveClass(-2 * hour, registeredForLiveClass), ['live positive broadcast']],
  [liveClass(-day, { ...registeredForLiveClass, status: 4 }, { liveStatus: 4 }), ['continue primary broadcast']],
  [liveClass(-day, { ...registeredForLiveClass, status: 4 }, { ...onPhone, liveStatus: 4 }), []],
  [liveClass(-10), ['subscribe positive registration']],
  [liveClass(-20), ['done positive']],
  [liveClass(hour, { type: 2 }), ['registered positive']],
  [liveClass(hour, { vacancies: 0 }), ['no_vacancy negative']],
  [liveClass(-hour, { ...registeredForLiveClass, live_class_user_result_status: 1 }), []],
  [liveClass(0, { transmission_date: null }), ['subscribe primary registration']],
  [
    liveClass(0, { ...registeredForLiveClass, transmission_date: null }, onPhone),
    ['continue primary broadcast', 'unsubscribe secondary registration'],
  ],
])('buttons in an event’s banner, case %#', (pageData, expectedButtons) => {
  // `filter(Boolean)` drops a missing target, so a pure status label becomes two words, such as
  // "canceled negative". A disabled button shows "disabled" instead of its target, even if `opens`
  // is set. The comparison also covers the number and order of the buttons.
  expect(
    getEventBannerButtons(pageData).map(({ label, color, opens, disabled }) =>
      [label, color, disabled ? 'disabled' : opens].filter(Boolean).join(' '),
    ),
  ).toEqual(expectedButtons)
})

/** The first activity of an event, which is the broadcast or meeting itself. */
const broadcast = (startsIn: number, fields: EventFields = {}) =>
  ({
    hierarchy_order: 1,
    type_slug: 'live_class',
    transmission_date: inMinutes(startsIn),
    transmission_date_end: inMinutes(startsIn + hour),
    ...fields,
  }) as ActivityRecord
/** A quiz that the server has unlocked. */
const quiz = (fields: EventFields = {}) =>
  ({
    hierarchy_order: 2,
    type_slug: 'unevaluated_quiz',
    transmission_date: inMinutes(0),
    allowed_to_answer: true,
    allowed_to_test: true,
    ...fields,
  }) as ActivityRecord
/** A video that the server hasn't unlocked. It opens shortly before the end of its session. */
const video = (sessionEndsIn: number) =>
  quiz({ type_slug: 'mp4', allowed_to_test: false, transmission_date_end: inMinutes(sessionEndsIn) })

// A row without a third value expects a locked activity. Neighbouring rows test both sides of a
// limit. A session opens at 15 minutes before its start, but not at 16. It lasts an hour here, so
// a start 75 minutes ago means that it ended 15 minutes ago and is still open; at 76 it is closed.
// A video that ended 16 minutes ago stays open until the class has a result date, because from
// then on the closing time of sessions applies to it too.
it.each<[ActivityRecord, EventPageData, string?]>([
  [broadcast(16), faceToFaceClass(16, registeredForClass)],
  [broadcast(15), faceToFaceClass(15, registeredForClass), 'open'],
  [broadcast(-hour - 15), faceToFaceClass(-hour - 15, registeredForClass), 'open'],
  [broadcast(-hour - 16), faceToFaceClass(-hour - 16, registeredForClass)],
  [broadcast(0), faceToFaceClass(0)],
  [broadcast(0, { type_slug: 'presential_event' }), faceToFaceClass(0, registeredForClass)],
  [quiz(), faceToFaceClass(0, { ...registeredForClass, status: 5 }), 'open'],
  [quiz(), faceToFaceClass(0, { ...registeredForClass, status: 6 })],
  [quiz({ allowed_to_test: false }), faceToFaceClass(0, { ...registeredForClass, status: 5 })],
  [video(16), faceToFaceClass(0, registeredForClass)],
  [video(15), faceToFaceClass(0, registeredForClass), 'open'],
  [video(-16), faceToFaceClass(0, registeredForClass), 'open'],
  [video(-16), faceToFaceClass(0, { ...registeredForClass, presential_event_user_result_date: inMinutes(0) })],

  [broadcast(11), webinar(11, registeredForWebinar)],
  [broadcast(10), webinar(10, registeredForWebinar), 'open'],
  [broadcast(-2 * day), webinar(-2 * day, registeredForWebinar), 'open'],
  [broadcast(0), webinar(0), 'register'],
  [
    broadcast(hour, { webcast_type: 4 }),
    webinar(hour, { ...registeredForWebinar, webcast_type: 4 }),
    'open external site',
  ],
  [broadcast(-day, { webcast_type: 4 }), webinar(-day, { webcast_type: 4, status: 4 })],
  [quiz(), webinar(0, { ...registeredForWebinar, status: 1, user_watch: true })],
  [quiz(), webinar(0, { ...registeredForWebinar, status: 4, user_watch: true }), 'open'],
  [quiz(), webinar(0, { ...registeredForWebinar, status: 4, user_watch: false })],
  [quiz(), webinar(0, { ...registeredForWebinar, status: 4 }), 'open'],

  [broadcast(16, registeredForLiveClass), liveClass(16)],
  [broadcast(15, registeredForLiveClass), liveClass(15), 'open'],
  [broadcast(0, { ...registeredForLiveClass, transmission_date: null }), liveClass(0), 'open'],
  [broadcast(0, { live_class_user_subscribed: false }), liveClass(0, registeredForLiveClass)],
  [broadcast(-day, registeredForLiveClass), liveClass(-day), 'open'],
  [broadcast(0, registeredForLiveClass), liveClass(0, {}, { liveStatus: 4 })],
  [quiz(), liveClass(0)],
  [quiz(), liveClass(0, {}, { liveStatus: 4 }), 'open'],
])('what a click on an activity of an event does, case %#', (activity, pageData, expectedAction) => {
  // For a row without an expected action this is `toBe(undefined)`, so any click action makes it
  // fail.
  expect(getEventActivityState(activity, pageData).clickAction).toBe(expectedAction)
})

// The three booleans belong to the three evaluations in the test body, in the same order. While a
// webinar is live, even an answered evaluation stays closed.
it.each<[string, EventPageData, boolean[]]>([
  ['a face-to-face class', faceToFaceClass(-day, registeredForClass), [false, true, true]],
  ['a live class', liveClass(-day, registeredForLiveClass), [false, true, true]],
  ['a webinar that has ended', webinar(-day, { ...registeredForWebinar, status: 4 }), [false, true, true]],
  ['a webinar that is live', webinar(-5, { ...registeredForWebinar, status: 1 }), [false, false, false]],
])('whether users can open a locked, an available and an answered evaluation of %s', (_, pageData, expected) => {
  // The last record has `answered` without `allowed_to_answer`, which shows that an answer alone
  // is enough to open an evaluation.
  const evaluations = [{}, { allowed_to_answer: true }, { answered: true }] as ActivityRecord[]
  expect(evaluations.map((evaluation) => getEventEvaluationState(evaluation, pageData).canOpen)).toEqual(expected)
})

it('the card of a past session says that the class has ended, even if the class has no dates', () => {
  // Started three hours ago and lasts one, so it ended 120 minutes ago, well past the 15 minutes
  // for which a session stays open. The activity's own end date decides this; `event_dates` only
  // selects the text.
  const endedSession = broadcast(-3 * hour)
  const getLockReason = (event_dates: unknown) =>
    getEventActivityState(endedSession, faceToFaceClass(0, { event_dates })).lockReason
  // Two entries count as several sessions, so the text mentions the rest of the days. The expected
  // values are text keys, so the test relies on `t` returning the key.
  expect(getLockReason([{ hr_start: inMinutes(-3 * hour) }, { hr_start: inMinutes(day) }])).toBe(
    'this_class_has_already_ended_finish_the_rest_of_the_days_activities',
  )
  // Without dates, the rule counts zero sessions and uses the same text as for a single one.
  expect(getLockReason(null)).toBe('this_class_has_already_ended')
})

it('a locked activity shows its availability date in the event’s time zone', () => {
  // This moment falls on different dates in the two zones: 22:00 on 11 March in São Paulo, and
  // 10:00 on 12 March in Tokyo. It is 34 hours after `now`, so the quiz is still locked.
  const lockedQuiz = quiz({ avaliable_in: '2026-03-12T01:00:00Z' })
  // The parameter hides the constant of the same name and replaces the default zone of the event.
  // The quiz has no zone of its own.
  const getLockReason = (timezone: string) => getEventActivityState(lockedQuiz, webinar(0, { timezone })).lockReason
  expect(getLockReason('America/Sao_Paulo')).toBe('available_in: 03-11-2026')
  expect(getLockReason('Asia/Tokyo')).toBe('available_in: 03-12-2026')
})

const passedWebinar = { status: 4, webcast_user_result_status: 1 }
const passedLiveClass = { live_class_user_result_status: 1 }
// The first boolean says whether reviews are turned on, the second whether the page should ask.
// Turning reviews off silences a webinar even on a phone, but a passed live class still asks
// there. The live class without a result has both reviews and a phone in its favour, so only the
// missing result can explain its `false`.
it.each<[string, EventPageData, boolean, boolean]>([
  ['a passed webinar', webinar(-day, passedWebinar), true, true],
  ['a webinar that the user has reviewed', webinar(-day, { ...passedWebinar, starred: true }), true, false],
  ['a failed webinar', webinar(-day, { ...passedWebinar, webcast_user_result_status: 2 }), true, false],
  ['a passed webinar, if reviews are turned off', webinar(-day, passedWebinar, onPhone), false, false],
  ['a passed live class', liveClass(-day, passedLiveClass), true, true],
  ['a live class without a result', liveClass(-day, {}, onPhone), true, false],
  ['a passed live class, if reviews are turned off', liveClass(-day, passedLiveClass), false, false],
  ['a passed live class without reviews, on a phone', liveClass(-day, passedLiveClass, onPhone), false, true],
])('whether the page asks for a review of %s', (_, { kind, event, isMobile }, areReviewsEnabled, expected) => {
  expect(shouldAskForReview(kind, event, { areReviewsEnabled, isMobile })).toBe(expected)
})
