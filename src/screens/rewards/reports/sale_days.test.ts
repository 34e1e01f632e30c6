import { expect, it } from 'vitest'
import { saleDays } from './sale_days'

it.each([
  ['a campaign of long ago', '2025-01-30T00:00:00Z', '2025-01-30'],
  ['one that has just begun', '2025-03-09T23:30:00-03:00', '2025-03-10'],
  ['none', undefined, '2025-02-23'],
  ['no date', 'soon', '2025-02-23'],
])('begins with %s', (_, start, first) => {
  expect(saleDays(start, new Date(2025, 2, 10, 1))).toEqual({ first, last: '2025-03-10' })
})
