import { isNear, pointOf } from '@/kit/location'
import { useStore } from '@/store'
import { $getLocation } from '../globalMethods/phone'

/**
 * Calls `askAgain` when the phone has been located, if the visitor isn't near their last known position. Nobody should
 * wait for that: load places at once by the last known position, and again here. Never rejects.
 */
export async function onceLocated(askAgain: () => unknown): Promise<void> {
  const known = pointOf(useStore().cLocation)
  const visitor = pointOf(await $getLocation().catch(() => undefined))
  if (visitor && !(known && isNear(known, visitor))) askAgain()
}
