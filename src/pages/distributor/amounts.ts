/** Amounts of the distribution centre. They are cut, never rounded up: nobody is promised more than there is. */

/** At most two decimals; 0 where there is no number. Counted as decimals, so that 1.15 stays 1.15. */
export function cutAmount(value: unknown): number {
  const amount = Number(value)
  return Number.isFinite(amount) ? Math.trunc(Number((amount * 100).toPrecision(14))) / 100 : 0
}

/** Points: "12.34万" above ten thousand. */
export function shortPoints(value: unknown): string {
  const points = Number(value)
  return points > 10_000 ? `${Math.floor(points / 100) / 100}万` : `${value || 0}`
}
