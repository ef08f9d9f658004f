import { pointOf } from '@/kit/location'
import type { Point } from '@/kit/location'
import { useStore } from '@/store'
import { $getLocation } from './globalMethods/phone'

/** Within a hundred metres or so: the distances stay what they are. */
export const isNear = (a: Point, b: Point) =>
  (['latitude', 'longitude'] as const).every((key) => Math.abs(a[key] - b[key]) < 0.001)

/**
 * Nobody waits for the phone to be located: ask for places at once, with the last known position, and here once more,
 * for when the visitor turns out to be somewhere else. Never rejects.
 */
export async function onceLocated(askAgain: () => unknown): Promise<void> {
  const known = pointOf(useStore().cLocation)
  const visitor = pointOf(await $getLocation().catch(() => undefined))
  if (visitor && !(known && isNear(known, visitor))) askAgain()
}
