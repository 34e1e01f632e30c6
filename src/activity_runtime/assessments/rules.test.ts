import { describe, expect, it } from 'vitest'
import type { ActivityRecord } from '@/api/activities'
import { findMark, isGeneralTestLocked, isPassed, isStartLocked, learnerStatus, progressOf, secondsOf, statusText, writeTime, type Surroundings } from './rules'

const activity = (type_slug: string, more: object = {}) => ({ type_slug, user_test_results: [], ...more }) as unknown as ActivityRecord
const attempt = (percent: number) => ({ user_test_results: [{ percent }] })

describe('a test or quiz opens', () => {
  it.each<[string, ActivityRecord, Surroundings, boolean]>([
    ['with attempts left', activity('block_test', { maximum_attempts: 3, qty_attempted: 2, ...attempt(50) }), { context: 'course' }, true],
    ['not when they are used up', activity('block_test', { maximum_attempts: 3, qty_attempted: 3 }), { context: 'course' }, false],
    ['any number of times without a maximum', activity('conventional_test', { maximum_attempts: 0, qty_attempted: 0 }), { context: 'course' }, true],
    ['not after everything was right', activity('conventional_test', attempt(100)), { context: 'course' }, false],
    ['not to somebody who was shut out of the course', activity('block_test', { user_approved: 2 }), { context: 'course' }, false],
    ['whatever a course would say, elsewhere', activity('block_test', { user_approved: 2 }), { context: 'live_class' }, true],
    ['not while the live class is on', activity('evaluated_quiz'), { context: 'live_class', liveClassStatus: 1 }, false],
    ['not before the class allows it', activity('conventional_test'), { context: 'presential' }, false],
    ['as a quiz without being allowed', activity('evaluated_quiz'), { context: 'presential' }, true],
    ['not before the webinar’s status is known', activity('unevaluated_quiz'), { context: 'webinar' }, false],
    ['after the webinar', activity('conventional_test'), { context: 'webinar', webinarStatus: 4 }, true],
    ['once as an unevaluated quiz', activity('unevaluated_quiz', attempt(0)), { context: 'course' }, false],
    ['until it is passed as an evaluated quiz, also when blocked', activity('evaluated_quiz', { is_blocked: true, ...attempt(100) }), { context: 'course' }, true],
    ['no more once that is passed', activity('evaluated_quiz', { is_approved: true }), { context: 'course' }, false],
  ])('%s', (_, entry, surroundings, opens) => {
    expect(!isStartLocked(entry, surroundings)).toBe(opens)
  })

  it('once as a timed test', () => {
    expect([{}, attempt(0), { maximum_attempts: 1, qty_attempted: 2 }].map((more) => isGeneralTestLocked(activity('block_general_test', more)))).toEqual([false, true, true])
  })
})

it('a late improvement reads as one in the history, and as failed on the result', () => {
  expect([statusText(60), isPassed(60), isPassed(50), statusText(7)]).toEqual(['improved', false, true, undefined])
})

it('a mark whose reply was lost is the new one in the list, or that the course has begun anew and forgotten it', () => {
  const list = (user_watch: boolean, ...ids: number[]) => [
    activity('video', { user_watch }), activity('restart_test', { type_id: 2, user_test_results: ids.map((id) => ({ id, status: 2, date: '2026-01-05' })) }),
  ]
  const before = list(true, 7)
  expect([list(true, 7), list(true, 8, 7), list(true), list(false, 7)].map((now) => findMark(before[1]!)(now, before)?.status)).toEqual([undefined, 2, 4, 4])
})

it('approval counts before a block, a block before a failed attempt', () => {
  const flags = [{ is_approved: true, is_blocked: true }, { is_blocked: true, ...attempt(10) }, attempt(10), {}]
  expect(flags.map((more) => learnerStatus(activity('block_test', more)).text)).toEqual(['approved', 'blocked', 'reproved', 'not_started'])
})

it('a grade of 0 is no answer, but a typed "0" is', () => {
  expect(progressOf([{ answer: 0 }, { answer: '' }, { answer: '0' }, { answer: 7 }])).toBe(0.5)
  expect(progressOf([])).toBe(0)
})

it('a day’s limit and more shows all its hours', () => {
  expect([secondsOf('00:30:45'), writeTime(secondsOf('26:05:09'))]).toEqual([1845, '26:05:09'])
})
