import { productKinds } from '@/components/shop/orderDictionary'
import { isReturnable } from '@/components/shop/products'
import type { Product, PurchaseRule } from '@/components/shop/products'
import { destinationTime } from '@/utils/dates'
import { $isEmpty } from '@/utils/globalMethods/values'
import { listOf } from '@/utils/requests/oddAnswers'

/** The rules by which a product is sold, in words for the visitor. Rules that aren't set give an empty string. */

type Value = number | string | null | undefined

/** Whether all values are set. 0 counts as set. */
const isSet = (...values: Value[]) => values.every((value) => !$isEmpty(value))
/** Whether a value is a number other than 0, also as a string. */
const isNumber = (value: Value) => Boolean(Number(value))

const isTicket = ({ businessTypeId }: Product) => businessTypeId === productKinds.TICKET

const deliveries: Record<string, string> = { 0: '免运费', 1: '普通快递到付', 2: '顺丰快递到付' }
export const postage = ({ freeShipping }: Pick<Product, 'freeShipping'>): string => deliveries[`${freeShipping}`] ?? ''

const expiries: Record<string, string> = { 0: '退票', 1: '检票' }
const refundModes: Record<string, string> = { 0: '不可退款', 1: '可退款 · 无需审核', 2: '可退款 · 需审核后退款' }

/** Describes whether a product can be refunded, and until when. */
export function refundRule(product: Product): string {
  const { returnSet, businessTypeId, returnDays, autoCheckDays, expireSetting } = product
  const parts = [refundModes[`${returnSet}`] ?? '']
  if (!isReturnable(product)) return parts[0]!
  if (businessTypeId === productKinds.VOUCHER && isNumber(returnDays)) parts.push(`${returnDays}天内可退款`)
  if (isTicket(product)) {
    const days = isSet(returnDays) ? Number(returnDays) : -1
    if (days === 0) parts.push('游玩日当日可退')
    if (days > 0) parts.push(`距离游玩日${days}天可退${days === 1 ? '，游玩日当日不可退' : ''}`)
    const expired = expiries[`${expireSetting}`]
    if (expired && isSet(autoCheckDays)) parts.push(`过期${autoCheckDays}日自动${expired}`)
  }
  return parts.join(' · ')
}

/* ---------- services and limits ---------- */

export interface ServiceFact {
  label: string
  text: string
  /** Replaces `text` in the short form. */
  short?: string
  /** The fact is something to look out for. */
  isWarning?: boolean
}

/**
 * How many a person may buy within some days, and for one day of visit. `by` says what the days are counted by, such as
 * the day of the order.
 */
const limits = (who: string, by: string, days: Value, count: Value, perDay: Value): string[] => [
  ...(isSet(days, count) ? [`${who}${by}每${days}天限购${count}份`] : []),
  ...(isSet(perDay) ? [`${who}每个游玩日限购${perDay}份`] : []),
]

const limitsBy = (who: string, by: string, { limitCardDays, limitCardNum, limitTripMaxNum }: PurchaseRule) =>
  limits(who, by, limitCardDays, limitCardNum, limitTripMaxNum)

const orderLimit = (product: Product) => {
  const { limitType, purchaseQuantiyAtMost: most } = product
  const isPerOrder = isTicket(product) ? Number(most) > 0 : Number(limitType) === 2 && isSet(most)
  return isPerOrder ? `每单限购${most}份` : ''
}

function idLimit(product: Product): string {
  const { limitType, purchaseQuantiyAtMost: most, limitIdDays, limitIdNum, idMaxNumber } = product
  if (isTicket(product)) return limits('每人', '', limitIdDays, limitIdNum, idMaxNumber).join('\n')
  return Number(limitType) === 1 && isSet(most) ? `每人限购${most}单` : ''
}

/**
 * The facts of the service description, without the reward for sharing. If there are only minor facts, about booking in
 * advance and paying from the balance, the list is empty, unless there is a reward (`isShared`).
 */
export function serviceFacts(product: Product, isShared = false): ServiceFact[] {
  const { aheadDays, purchaseQuantiyAtLeast: least, purchaserSetting, visitorSetting, canUseBalance } = product
  const delivery = postage(product)
  const refund = refundRule(product)
  const ofPeople = (who: string, rule?: PurchaseRule | null) =>
    isTicket(product) && rule ? limitsBy(who, '下单日', rule).join('\n') : ''
  const facts: (ServiceFact & { isMinor?: boolean })[] = [
    { label: '运费模式', text: delivery, isWarning: delivery.includes('到付') },
    { label: '预订规则', text: isNumber(aheadDays) ? `需提前${aheadDays}天预订` : '', isWarning: true, isMinor: true },
    { label: '订单数量限购', text: orderLimit(product), isWarning: true },
    { label: 'ID限购', text: idLimit(product), short: 'ID限购', isWarning: true },
    { label: '预订人限购', text: ofPeople('预订人', purchaserSetting), short: '预订人限购', isWarning: true },
    { label: '游客限购', text: ofPeople('游客', visitorSetting), short: '游客限购', isWarning: true },
    { label: '起购规则', text: Number(least) > 1 ? `${least}份起购` : '', isWarning: true },
    { label: '退款规则', text: refund, short: refund.split(' · ')[0], isWarning: refund.startsWith('不') },
    { label: '余额支付', text: isNumber(canUseBalance) ? '可余额支付' : '', isWarning: true, isMinor: true },
  ]
  const nonEmpty = facts.filter(({ text }) => text)
  return isShared || nonEmpty.some(({ isMinor }) => !isMinor) ? nonEmpty : []
}

/* ---------- the table of tickets ---------- */

const names = (areas: { areaName: string }[] | null | undefined) =>
  listOf(areas)
    .map(({ areaName }) => areaName)
    .join('、')

/** The requirements for the buyer, or for each visitor. */
function holderRules(who: string, rule: PurchaseRule | null | undefined): string[] {
  if (!rule || Number(rule.needRealName) !== 1) return []
  const { limitSex, ageCalculationType, limitAgeRanges, limitAreaCodes } = rule
  const ages = isNumber(ageCalculationType) ? listOf(limitAgeRanges).map(({ min, max }) => `${min}~${max}岁`) : []
  return [
    '实名制购票',
    isNumber(limitSex) ? `仅限${Number(limitSex) === 1 ? '女士' : '男士'}进行购买` : '',
    ages.length ? `${ages.join('、')}可购买` : '',
    Array.isArray(limitAreaCodes) ? `${names(limitAreaCodes)}受到地区购买限制，具体情况请联系当地景区` : '',
    ...limitsBy(who, '身份证', rule),
  ]
}

function saleHours({ saltBeginTime, payBeginTime, payEndTime }: Product, now: number): string[] {
  if (!saltBeginTime) return []
  const begin = payBeginTime ? `${payBeginTime}起售` : ''
  return [
    now >= destinationTime(saltBeginTime) ? begin : `${saltBeginTime}开始销售`,
    payEndTime ? `${payEndTime}停止销售` : '',
  ]
}

/** The rows of "限购规则": a heading and a text. */
export function purchaseLimits(product: Product, now: number): [heading: string, text: string][] {
  const { aheadDays, latestPayTime, purchaseQuantiyAtMost: most, purchaseQuantiyAtLeast: least } = product
  const { areaSwitch, areaCodes, limitIdDays, limitIdNum, idMaxNumber } = product
  const isForAreas = Number(areaSwitch) === 1 && Array.isArray(areaCodes)
  const rows: [string, string[]][] = [
    ['售票时间', saleHours(product, now)],
    ['提前预订', [isNumber(aheadDays) ? `需要提前${aheadDays}天预订门票` : '']],
    ['当日购票', [latestPayTime ? `最晚${latestPayTime}可购今日票` : '']],
    ['订单限购', [Number(most) ? `每单限购数量${most}份` : '']],
    ['按ID限购', limits('每人', '', limitIdDays, limitIdNum, idMaxNumber)],
    ['订单起购', [Number(least) ? `每单起购数量${least}份` : '']],
    ['来源地限购', [isForAreas ? `${names(areaCodes)}受到购买限制，具体情况请联系当地景区` : '']],
    ['预订人限购', holderRules('预订人', product.purchaserSetting)],
    ['游客限购', holderRules('游客', product.visitorSetting)],
  ]
  return rows
    .map(([heading, phrases]): [string, string] => [heading, phrases.filter(Boolean).join('，')])
    .filter(([, text]) => text)
}
