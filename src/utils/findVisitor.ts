import { pointOf } from '@/kit/location'
import type { Point } from '@/kit/location'
import { removeStorage } from '@/kit/storage'
import { $getLocation } from './globalMethods/phone'

const FRESH_MS = 60_000

/**
 * Where the visitor stands now. Nothing where that can't be told: whoever has refused leaves at best a position from
 * another day.
 */
export async function findVisitor(): Promise<Point | undefined> {
  const asked = Date.now()
  const location = await $getLocation().catch(() => undefined)
  return Number(location?.createTime) >= asked - FRESH_MS ? pointOf(location) : undefined
}

/** The same for who taps to be found: they are asked again, whatever they have answered before. */
export function findVisitorAnew(): Promise<Point | undefined> {
  removeStorage('location_refuse_time')
  return findVisitor()
}
