/**
 * Makes a part of the world unchangeable, so that a reset always returns the same world. Data that a feature changes
 * belongs in its `state`, which copies it.
 */
export function fixed<T>(part: T): T {
  if (typeof part === 'object' && part && !Object.isFrozen(part)) {
    Object.freeze(part)
    Object.values(part).forEach(fixed)
  }
  return part
}
