import type { Ranked } from './api'
import type { Business, Measure } from './choices'

/** How the amounts of a ranking are formatted. */
export interface AmountStyle {
  type: Business
  measure: Measure
  /** The visitor earns points. */
  inPoints: boolean
  /** "Point" if the rewards for fans are in points. */
  fansMode: string
}

/** Returns the amount, from ten thousand points on as "1.23万". */
export const shortSum = ({ sum }: Ranked, { inPoints }: Pick<AmountStyle, 'inPoints'>): string =>
  inPoints && Number(sum) >= 10_000 ? `${(Number(sum) / 10_000).toFixed(2)}万` : `${sum || 0}`

const countsPoints = ({ type, fansMode }: AmountStyle) => type === 'FANS' && fansMode === 'Point'

export const amountOf = (ranked: Ranked, style: AmountStyle): string =>
  countsPoints(style) ? `${shortSum(ranked, style)}积分` : `¥${shortSum(ranked, style)}`

/** Returns the label of the visitor's own amount. */
export function captionOf(style: AmountStyle): string {
  // Customers pay in yuan, whatever the distributor earns.
  if (style.measure === 'ORDERPRICE') return '订单总额(元)'
  return (style.type === 'FANS' ? countsPoints(style) : style.inPoints) ? '总收益(积分)' : '总收益(元)'
}
