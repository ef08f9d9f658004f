import type { MallOrder } from './api'

/** An order of the partner's mall is paid in up to two parts: first the points, then the money. */
export type Part = 'points' | 'money'

export const isPaid = ({ orderStatus }: MallOrder): boolean => `${orderStatus}` === '9'

/** Returns the part to be paid next. `undefined` if everything is paid, or if the order costs nothing. */
export function nextPart(order: MallOrder, hasTakenPoints = false): Part | undefined {
  if (isPaid(order)) return undefined
  const { orderStatus, credit, totalMoney } = order
  const [points, money] = [Number(credit) > 0, Number(totalMoney) > 0]
  const isPointsPaid = hasTakenPoints || (money && `${orderStatus}` === '3')
  return points && !isPointsPaid ? 'points' : money ? 'money' : undefined
}

/** "1200积分 + 35元" */
export function amountOf({ credit, totalMoney }: MallOrder): string {
  const parts = [Number(credit) > 0 && `${credit}积分`, Number(totalMoney) > 0 && `${totalMoney}元`]
  return parts.filter(Boolean).join(' + ') || '0元'
}
