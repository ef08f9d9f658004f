import { expect, it } from 'vitest'
import { toGcj02 } from './gcj02'

it.each([
  ['Shanghai', 31.1774276, 121.5272106, 31.175304, 121.531542],
  ['Shenzhen', 22.543847, 113.912316, 22.540796, 113.917176],
  ['Beijing', 39.911954, 116.377817, 39.913345, 116.384047],
  // There is no shift outside the mainland, not even close by.
  ['Taipei', 25.033, 121.565, 25.033, 121.565],
  ['Seoul', 37.566, 126.978, 37.566, 126.978],
  ['Hanoi', 21.028, 105.854, 21.028, 105.854],
  ['Paris', 48.8566, 2.3522, 48.8566, 2.3522],
])('puts %s where Chinese maps show it', (_, latitude, longitude, shownLatitude, shownLongitude) => {
  const shown = toGcj02({ latitude, longitude })
  expect(shown.latitude).toBeCloseTo(shownLatitude, 5)
  expect(shown.longitude).toBeCloseTo(shownLongitude, 5)
})
