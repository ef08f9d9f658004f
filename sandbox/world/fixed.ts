/**
 * Makes a part of the world unchangeable, so that a reset really brings the same world back. What a feature changes
 * belongs in its `state`, which takes a copy.
 */
export function fixed<T>(part: T): T {
  if (typeof part === 'object' && part && !Object.isFrozen(part)) {
    Object.freeze(part)
    Object.values(part).forEach(fixed)
  }
  return part
}
