import { LOCATING_MS, pointOf } from '@/kit/location'
import type { Asking, Point, Position } from '@/kit/location'
import { removeStorage } from '@/kit/storage'
import { isRecent } from './dates'
import { $getLocation, isLocationAllowed } from './globalMethods/phone'

const FRESH_MS = 60_000

export type Visitor = Point & Partial<Position>

/** For who isn't where they have to be, and `isRough`: perhaps they are there all the same. */
export const TOO_ROUGH = '您的定位不够精确，请开启精确定位，或到空旷处重试'

/** Says why a visitor who has to be at a place wasn't found: `refused` if the app may not look for them. */
export const whyNotFound = async (refused: string): Promise<string> =>
  (await isLocationAllowed()) ? '暂时无法获取当前位置，请到空旷处重试' : refused

/**
 * Where the visitor stands now. Nothing where that can't be told: whoever has refused leaves at best a position from
 * another day.
 */
export async function findVisitor(asking: Asking = {}): Promise<Visitor | undefined> {
  const asked = Date.now()
  const location = await $getLocation(asking).catch(() => undefined)
  // The phone may have been asked by another caller, who gets the same answer now.
  const age = asking.now ? LOCATING_MS : FRESH_MS
  const point = isRecent(location?.createTime, age + Date.now() - asked) && pointOf(location)
  return point ? { ...point, accuracy: location?.accuracy } : undefined
}

/** The same for who taps to be found: they are asked again, whatever they have answered before. */
export function findVisitorAnew({ now }: Asking = {}): Promise<Visitor | undefined> {
  removeStorage('location_refuse_time')
  return findVisitor({ now, tapped: true })
}
