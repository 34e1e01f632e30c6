import { expect, it } from 'vitest'
import { getActivityProgressKey } from './activity_progress'

it('a lesson, a game with the same id and a lesson of another course have different keys for their progress', () => {
  const keys = [
    getActivityProgressKey({ id: 1 }, { type_activity: 'module', type_id: 5 }),
    getActivityProgressKey({ id: 1 }, { type_activity: 'game', type_id: 5 }),
    getActivityProgressKey({ id: 2 }, { type_activity: 'module', type_id: 5 }),
  ]
  expect(new Set(keys).size).toBe(3)
})
