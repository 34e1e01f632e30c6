import { expect, it, vi } from 'vitest'
import type { AnyEventRecord } from '@/content/events/event_kinds'
import { $http } from '@/core/http'
import { readEventContents } from './read_event_contents'

it('the contents of a class are loaded if their number is missing, but not if it is 0', async () => {
  vi.spyOn($http, 'list').mockImplementation(async () => [{}])
  const countContents = async (event: object) => {
    const { sessions, evaluations, materials } = await readEventContents(
      'presentials',
      { id: 1 },
      event as AnyEventRecord,
    )
    return [sessions.length, evaluations.length, materials.length]
  }
  expect(await countContents({ qty_presential_activities: null })).toEqual([1, 1, 1])
  expect(
    await countContents({ qty_presential_activities: 0, qty_presential_evaluations: 0, qty_presential_materials: 0 }),
  ).toEqual([0, 0, 0])
})
