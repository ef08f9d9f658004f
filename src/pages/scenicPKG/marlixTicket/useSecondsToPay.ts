import { serverNow } from '@/utils/dates'
import { fixZero } from '@/utils/filters'
import { useTimeToPay } from '@/utils/orders/useTimeToPay'

/** Formats a time as "(14:59)" or "(75:00)", rounded up to a whole second. */
function minutesText(ms: number): string {
  const seconds = Math.ceil(ms / 1000)
  return `(${fixZero(Math.floor(seconds / 60))}:${fixZero(seconds % 60)})`
}

/** `useTimeToPay` for tickets and packages, whose orders contain the seconds that were left when they were loaded. */
export function useSecondsToPay<T>(
  order: () => T | undefined,
  secondsOf: (order: T) => number | null | undefined,
  ranOut: () => void,
) {
  const deadlineOf = (now: T) => {
    const left = Number(secondsOf(now) ?? 0)
    return left > 0 ? serverNow() + left * 1000 : undefined
  }
  return useTimeToPay(order, deadlineOf, ranOut, minutesText)
}
