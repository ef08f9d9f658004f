import type { Point } from '@/kit/location'
import { soon } from '@/kit/turns'
import { findVisitor } from '@/utils/findVisitor'

/** Loads what has distances in it: soon, and once more where the phone needs longer to find the visitor. */
export async function loadFromHere(load: (visitor?: Point) => Promise<unknown>): Promise<void> {
  const position = findVisitor()
  const early = await soon(position)
  const loaded = load(early)
  const late = early ? undefined : await position
  await (late ? load(late) : loaded)
}
