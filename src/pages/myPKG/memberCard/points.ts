import type { Fact } from '@/components/layout/facts'
import { textOf } from '@/utils/requests/oddAnswers'
import type { PointEntry } from './api'

/**
 * Groups entries by the month in which the points were earned or spent, "YYYY-MM". Keeps the order in which the months
 * first occur.
 */
export function groupByMonth(entries: readonly PointEntry[]): { month: string; entries: PointEntry[] }[] {
  const months = new Map<string, PointEntry[]>()
  for (const entry of entries) {
    const month = textOf(entry.pointGenDate).slice(0, 7)
    months.set(month, [...(months.get(month) ?? []), entry])
  }
  return [...months].map(([month, entries]) => ({ month, entries }))
}

export function factsOf({ point, balance, pointGenDate, invalidDate, orderNo }: PointEntry): Fact[] {
  const isSpent = Number(point) < 0
  return [
    { name: isSpent ? '本次扣除' : '本次奖励', value: `${point ?? 0}`, isPrice: true },
    { name: '累计积分', value: `${balance ?? 0}` },
    { name: isSpent ? '积分扣除时间' : '积分获取时间', value: pointGenDate },
    { name: '积分失效时间', value: invalidDate },
    { name: '订单号', value: orderNo },
  ]
}
