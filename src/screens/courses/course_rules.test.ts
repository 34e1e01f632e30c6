import { describe, expect, it } from 'vitest'
import type { ActivityRecord } from '@/api/activities'
import type { GroupTrainingRecord } from '@/api/courses'
import { activityState, continueAt, isStartLocked, mayEnrol, mayUnenrol } from './course_rules'

const now = new Date('2026-01-10T12:00:00Z')
const later = '2026-01-11T12:00:00Z'
const view = (course: Partial<GroupTrainingRecord>, inTrail = false, usesSubscription = true) =>
  ({ course: { user_progress: 0, is_mandatory: false, is_self_subscribed: false, is_subscribed: false, ...course } as GroupTrainingRecord, inTrail, usesSubscription, now })
const entry = (fields: Partial<ActivityRecord>) => ({ type_activity: 'module', has_requirement: false, ...fields }) as ActivityRecord

describe('enrolment', () => {
  it.each([
    ['is offered', view({}), true, false, 'enrolment'],
    ['can be undone before the first progress', view({ is_self_subscribed: true }), false, true, undefined],
    ['stays after it', view({ is_self_subscribed: true, user_progress: 1 }), false, false, undefined],
    ["can't be undone when others made it", view({ is_subscribed: true }), false, false, undefined],
    ['is not needed for compulsory courses', view({ is_mandatory: true }), false, false, undefined],
    ['is neither offered nor needed in a trail', view({}, true), false, false, undefined],
    ['is unknown to some clients', view({}, false, false), false, false, undefined],
  ])('%s', (_, given, enrol, unenrol, lock) => {
    expect([mayEnrol(given), mayUnenrol(given), activityState(entry({}), given).lock]).toEqual([enrol, unenrol, lock])
  })
})

it.each([
  ['done beats blocked', { user_watch: true, is_blocked: true }, 'fas fa-badge-check', undefined],
  ['the date beats the requirement', { avaliable_in: later, has_requirement: true, parent_title: 'A' }, 'fas fa-calendar-alt', 'date'],
  ['a requirement without a name has no sign', { has_requirement: true }, undefined, 'requirement'],
])('an activity shows its state: %s', (_, fields, icon, lock) => {
  const state = activityState(entry(fields), view({ is_mandatory: true }))
  expect([state.sign?.name, state.lock]).toEqual([icon, lock])
})

it('"continue" opens the first pending activity and waits for the date of the first module or test', () => {
  const game = entry({ type_activity: 'game', hierarchy_order: 2 })
  const activities = [entry({ user_watch: true, hierarchy_order: 1 }), game, entry({ avaliable_in: later, hierarchy_order: 3 })]
  expect([continueAt(activities), isStartLocked(activities, now)]).toEqual([2, true])
  expect([continueAt([]), isStartLocked([], now)]).toEqual([1, false])
})
