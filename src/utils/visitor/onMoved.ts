import { isNear, pointOf } from '@/kit/location'
import type { Point } from '@/kit/location'
import { onHide, onShow } from '@/kit/page'
import { useStore } from '@/store'
import { $getLocation, isLocationAllowed } from '../globalMethods/phone'

/**
 * Calls `askAgain` if the visitor has moved on since they left the page or the app: the distances are outdated then. It
 * never asks for permission to locate them. For the first distances, see `onceLocated`.
 */
export function onMoved(askAgain: () => unknown): void {
  let left: { at: Point | undefined } | undefined
  onHide(() => (left = { at: pointOf(useStore().cLocation) }))
  onShow(async () => {
    if (!left || !(await isLocationAllowed())) return
    const { at } = left
    const visitor = pointOf(await $getLocation().catch(() => undefined))
    if (visitor && !(at && isNear(at, visitor))) askAgain()
  })
}
