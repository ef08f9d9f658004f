import { pointOf } from '@/kit/location'
import type { Point } from '@/kit/location'
import { useStore } from '@/store'
import { $getLocation } from '../globalMethods/phone'

/** Whether two points are at most about a hundred metres apart, so that distances stay as they are. */
export const isNear = (a: Point, b: Point) =>
  (['latitude', 'longitude'] as const).every((key) => Math.abs(a[key] - b[key]) < 0.001)

/**
 * Calls `askAgain` when the phone has been located, if the visitor isn't near their last known position. Nobody should
 * wait for that: load places at once by the last known position, and again here. Never rejects.
 */
export async function onceLocated(askAgain: () => unknown): Promise<void> {
  const known = pointOf(useStore().cLocation)
  const visitor = pointOf(await $getLocation().catch(() => undefined))
  if (visitor && !(known && isNear(known, visitor))) askAgain()
}
