import { expect, it } from 'vitest'
import { timeText } from './timeText'

it.each([
  [undefined, '00:01'],
  [0, '00:01'],
  [59.9, '00:59'],
  [60, '01:00'],
  [3599.9, '59:59'],
  [3725, '01:02:05'],
])('shows %s seconds into a video as %s', (seconds, text) => expect(timeText(seconds)).toBe(text))
