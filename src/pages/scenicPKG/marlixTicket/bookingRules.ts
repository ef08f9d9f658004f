import { cancelSteps } from '@/utils/marlix/cancelRules'
import type { CancelStep } from '@/utils/marlix/cancelRules'
import { cancelConditions } from '@/utils/marlix/codes'
import { purchaseLimits } from './types'
import type { TicketCommonDetail } from './types'

/** A rule of a product, such as how many can be bought at once. */
export interface BookingRule {
  name: string
  lines: string[]
}

/** The vendor means "no limit" by this number and by higher ones. */
const NO_LIMIT = 999

/** Whether an electronic invoice is available online. */
export const hasOnlineInvoice = (makeInvoiceType: string | null | undefined): boolean =>
  ['all', 'platform', 'supplier'].includes(makeInvoiceType ?? '')

/** Returns the rules for buying a product, for cancelling it, and for its invoices. */
export function bookingRules(detail: Partial<TicketCommonDetail>): BookingRule[] {
  const { beginTime, endTime, preTimeMin, todayBuyEndTime, cancelCondition } = detail
  const rules: BookingRule[] = []
  const add = (name: string, ...lines: string[]) => rules.push({ name, lines })

  if (beginTime && endTime) add('游玩时段', `${beginTime}-${endTime}`)
  if (preTimeMin === 0) add('可订当日', todayBuyEndTime ? `可订当日，最晚购票时间${todayBuyEndTime}` : '可订当日')
  if (preTimeMin) add('提前预订', `最少提前${preTimeMin}天可买`)
  if (Object.values<unknown>(purchaseLimits).includes(detail.purchaseLimit)) add('产品限购', ...purchaseLines(detail))
  const persons = personLines(detail)
  if (persons.length) add('人群限制', ...persons)
  if (cancelCondition === cancelConditions.ANYTIME) add('任意取消', '未检票前可随时退')
  if (cancelCondition === cancelConditions.BY_RULES) add('规则取消', ...cancelSteps(detail).map(cancelLine))
  if (cancelCondition === cancelConditions.NEVER) add('取消规则', '不可取消')
  if (hasOnlineInvoice(detail.makeInvoiceType)) add('在线开票', '可在线开具电子发票')
  if (detail.makeInvoiceType === 'custom' && detail.invoiceCustomContent) add('发票说明', detail.invoiceCustomContent)
  return rules
}

function purchaseLines({ purchaseLimit, resrvNumMin, resrvNumMax }: Partial<TicketCommonDetail>): string[] {
  if (purchaseLimit === purchaseLimits.NONE) return ['不限购']
  const lines: string[] = []
  const isLimited = resrvNumMax && resrvNumMax < NO_LIMIT
  if (purchaseLimit === purchaseLimits.PER_ORDER && resrvNumMin) lines.push(`同一订单最少购买${resrvNumMin}张`)
  if (purchaseLimit === purchaseLimits.PER_ORDER && isLimited) lines.push(`同一订单最多购买${resrvNumMax}张`)
  if (purchaseLimit === purchaseLimits.PER_PHONE && isLimited) lines.push(`同一手机号每天最多购买${resrvNumMax}份`)
  return lines
}

function personLines({ sex, minAge, maxAge }: Partial<TicketCommonDetail>): string[] {
  const lines: string[] = []
  if (sex) lines.push(`限${sex === 1 ? '男' : '女'}性`)
  if (minAge) lines.push(`最小${minAge}岁可购买`)
  if (maxAge) lines.push(`最大${maxAge}岁可购买`)
  return lines
}

function cancelLine({ preTime, preTimeEnd, refundRate, refundMoney }: CancelStep): string {
  const fee = (refundRate ? `${refundRate}%` : '') + (refundMoney ? `${refundMoney}元` : '')
  if (!fee) return `${preTime}小时以上不扣款`
  // -1 means that there is no upper limit.
  if (preTimeEnd === -1) return `${preTime}小时以上扣款${fee}`
  return `${Math.max(preTime, 0)}小时至${preTimeEnd}小时扣款${fee}`
}
