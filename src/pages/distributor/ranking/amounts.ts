import type { Ranked } from './api'
import type { Business } from './choices'

/** How the amounts of a ranking are written. */
export interface AmountStyle {
  type: Business
  /** The distributor who looks earns points. */
  inPoints: boolean
  /** "Point": fans are rewarded with points. */
  fansMode: string
}

/** Points from ten thousand on are "1.23万". */
export const shortSum = ({ sum }: Ranked, { inPoints }: Pick<AmountStyle, 'inPoints'>): string =>
  inPoints && Number(sum) >= 10_000 ? `${(Number(sum) / 10_000).toFixed(2)}万` : `${sum || 0}`

const countsPoints = ({ type, fansMode }: AmountStyle) => type === 'FANS' && fansMode === 'Point'

export const amountOf = (ranked: Ranked, style: AmountStyle): string =>
  countsPoints(style) ? `${shortSum(ranked, style)}积分` : `¥${shortSum(ranked, style)}`

/** Names the distributor's own amount. */
export const captionOf = (style: AmountStyle): string =>
  (style.type === 'FANS' ? countsPoints(style) : style.inPoints) ? '总收益(积分)' : '总收益(元)'
