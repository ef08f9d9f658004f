import { pointOf } from '@/kit/location'
import type { LocateOptions, Point, Position } from '@/kit/location'
import { removeStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { isRecent } from '../dates'
import { $getLocation, isLocationAllowed } from '../globalMethods/phone'

const MAX_AGE_MS = 60_000

export type VisitorPosition = Point & Partial<Position>

/** For a visitor who seems to be in the wrong place, but whose position `isRough`: they may be in the right one. */
export const TOO_ROUGH = '您的定位不够精确，请开启精确定位，或到空旷处重试'

/**
 * Returns why a visitor who has to be at a place wasn't found. `refused`: the message if the app may not locate them.
 */
export const whyNotFound = async (refused: string): Promise<string> =>
  (await isLocationAllowed()) ? '暂时无法获取当前位置，请到空旷处重试' : refused

/**
 * Returns the visitor's current position, or `undefined` if it is unknown. After a refusal, there is at best a
 * position from another day, which doesn't count.
 */
export async function findVisitor(options: LocateOptions = {}): Promise<VisitorPosition | undefined> {
  const known = useStore().cLocation
  const location = await $getLocation(options).catch(() => undefined)
  // A position that was found since then is current, however long ago another caller has requested it.
  const isCurrent = location !== known || (!options.now && isRecent(known.createTime, MAX_AGE_MS))
  const point = isCurrent && pointOf(location)
  return point ? { ...point, accuracy: location?.accuracy, age: location?.age } : undefined
}

/** Like `findVisitor`, for a visitor who taps to be located: they are asked again, even if they have refused. */
export function findVisitorAnew({ now }: LocateOptions = {}): Promise<VisitorPosition | undefined> {
  removeStorage('location_refuse_time')
  return findVisitor({ now, tapped: true })
}
