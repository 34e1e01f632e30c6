import { expect, it } from 'vitest'
import { formatSecondsAsTime, parseTimeToSeconds } from './time_limit'

it('a time limit of more than a day is shown in hours', () => {
  expect([parseTimeToSeconds('00:30:45'), formatSecondsAsTime(parseTimeToSeconds('26:05:09'))]).toEqual([
    1845,
    '26:05:09',
  ])
})
