import type { Point } from '@/kit/location'
import { sleep } from '@/kit/turns'
import { findVisitor } from '@/utils/findVisitor'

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
