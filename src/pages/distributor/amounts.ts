/** Amounts of the distribution centre. They are cut, never rounded up, so as not to promise too much. */

/**
 * Cuts an amount to two decimals. Returns 0 if it isn't a number. `toPrecision` removes binary rounding errors first,
 * so that 1.15 stays 1.15.
 */
export function cutAmount(value: unknown): number {
  const amount = Number(value)
  return Number.isFinite(amount) ? Math.trunc(Number((amount * 100).toPrecision(14))) / 100 : 0
}

/** Formats points, as "12.34万" above ten thousand. */
export function shortPoints(value: unknown): string {
  const points = Number(value)
  return points > 10_000 ? `${Math.floor(points / 100) / 100}万` : `${value || 0}`
}
