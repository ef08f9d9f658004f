import { expect, it } from 'vitest'
import { activityStatus, isOnDay } from './activities'

const at = (time: string) => Date.parse(`${time}+08:00`)

it.each([
  ['2024-05-04T23:59', 0],
  ['2024-05-05T08:59', 0],
  ['2024-05-05T09:00', 1],
  // The activity ends in the morning, but its last day counts in full.
  ['2024-05-07T23:00', 1],
  ['2024-05-08T00:00', 2],
])('at %s returns the status %i', (time, status) => {
  const activity = { startTime: '2024-05-05 09:00:00', endTime: '2024-05-07 10:00:00' }
  expect(activityStatus(activity, at(time))).toBe(status)
})

it.each([
  ['2024-05-05 19:30:00', '2024-05-05 21:00:00', true],
  ['2024-05-01 09:00:00', '2024-05-05 08:00:00', true],
  ['2024-05-05 09:00:00', null, true],
  ['2024-05-06 00:00:00', '2024-05-07 00:00:00', false],
  ['2024-05-01 00:00:00', null, false],
  [null, null, false],
])('says whether an activity from %s to %s takes place on the fifth: %s', (startTime, endTime, takesPlace) => {
  expect(isOnDay({ startTime, endTime }, '2024-05-05')).toBe(takesPlace)
})
