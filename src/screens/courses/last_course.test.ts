import { expect, it } from 'vitest'
import type { GroupTrainingRecord } from '@/api/courses'
import { $eventBus } from '@/core/event_bus'
import { findLastCourse, saveLastCourse } from './last_course'

it('the course that is shown without a connection is forgotten when the session ends', () => {
  const contents = { activities: [], evaluations: [], materials: [] }
  saveLastCourse({ path: '/online-courses/1', course: { id: 1 } as GroupTrainingRecord, contents })
  expect(findLastCourse('/online-courses/1')?.course.id).toBe(1)
  expect(findLastCourse('/online-courses/2')).toBeUndefined()
  $eventBus.emit('sessionEnds', [])
  expect(findLastCourse('/online-courses/1')).toBeUndefined()
})
