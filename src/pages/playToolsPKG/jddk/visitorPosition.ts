import { pointOf } from '@/kit/location'
import type { Point } from '@/kit/location'
import { sleep } from '@/kit/turns'
import { $getLocation } from '@/utils/globalMethods/phone'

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

/** How long a page stays empty for a position, in ms. */
const PATIENCE_MS = 800

/** Loads what has distances in it: soon, and once more where the phone needs longer to find the visitor. */
export async function loadFromHere(load: (visitor?: Point) => Promise<unknown>): Promise<void> {
  const position = findVisitor()
  const early = await Promise.race([position, sleep(PATIENCE_MS)])
  const loaded = load(early ?? undefined)
  const late = early ? undefined : await position
  await (late ? load(late) : loaded)
}
