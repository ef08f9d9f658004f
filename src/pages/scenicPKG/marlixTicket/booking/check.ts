import { destinationDate, destinationMoment, destinationTime, serverNow } from '@/utils/dates'
import { validatePhone } from '@/utils/filters'
import { identityCodeValidEasy } from '@/utils/forms/identityCode'
import { findMissingNumber, isDocumentNumber } from '../documents'
import { ID_CARD, purchaseLimits } from '../types'
import type { IdCode, TicketCommonDetail } from '../types'
import { whyNone } from './choice'
import type { OrderLine, TicketChoice } from './choice'
import type { TicketOnSale } from './product'

/** The person who places the order. */
export interface OrderContact {
  /** The traveller who was chosen. Missing if the details were typed in. */
  contactId?: string
  name: string
  mobile: string
  idCode: IdCode
  idNo: string
}

/** Returns the first reason why an order can't be sent, as a message for the visitor. */
export function findFault(
  product: TicketOnSale,
  choice: TicketChoice,
  contact: OrderContact,
  now = serverNow(),
): string | undefined {
  return (
    findTimeFault(product, choice, now) ??
    findContactFault(product, contact) ??
    (choice.slots.length && !choice.slot ? '请选择游玩时间' : undefined) ??
    findCountFault(product, choice) ??
    (product.realName && choice.products.some(({ number, contactList }) => number && number !== contactList.length)
      ? '门票数和持票人数不一致'
      : undefined) ??
    (product.realName && product.needsIdNo
      ? findMissingNumber(choice.products.flatMap(({ number, contactList }) => (number ? contactList : [])))
      : undefined) ??
    findMissingCompanion(choice.products)
  )
}

/** A missing start or end means no limit. */
function findTimeFault({ common }: TicketOnSale, { date }: TicketChoice, now: number): string | undefined {
  const today = destinationDate(now)
  if (date < today) return '该日期不可购买'
  if (date > today) return undefined
  const isOutside = (period: SalePeriod) => Boolean(whyNotSold(period, now))
  const periodText = (begin?: string | null, end?: string | null) =>
    `预订失败，销售时段为：${begin || '不限'} 至 ${end || '不限'}`

  const { beginResrvDate, endResrvDate, todayBuyBeginTime, todayBuyEndTime } = common
  if (isOutside([beginResrvDate, endResrvDate])) return periodText(beginResrvDate, endResrvDate)
  if (isOutside(hoursOf(common, today))) return periodText(todayBuyBeginTime, todayBuyEndTime)
  return undefined
}

type SalePeriod = [begin?: string | null, end?: string | null]

/** The hours in which tickets for today are sold. */
const hoursOf = ({ todayBuyBeginTime, todayBuyEndTime }: TicketCommonDetail, today: string): SalePeriod => [
  todayBuyBeginTime && `${today} ${todayBuyBeginTime}`,
  todayBuyEndTime && `${today} ${todayBuyEndTime}`,
]

/** "1月12日 00:00 起售" before a sale, "1月12日 00:00 已停售" after it. A missing start or end means no limit. */
function whyNotSold([begin, end]: SalePeriod, now: number): string | undefined {
  const written = (time: number) => {
    const [, month, day, clock] = /-(\d+)-(\d+) (\d+:\d+)/.exec(destinationMoment(time))!
    return `${Number(month)}月${Number(day)}日 ${clock}`
  }
  if (begin && now <= destinationTime(begin)) return `${written(destinationTime(begin))} 起售`
  return end && now >= endOf(end) ? `${written(endOf(end))} 已停售` : undefined
}

/** The notice at the top of the form if tickets aren't sold now. Those for other days can still be booked. */
export function saleNotice({ common }: TicketOnSale, date?: string, now = serverNow()): string | undefined {
  const today = destinationDate(now)
  const notice = whyNotSold([common.beginResrvDate, common.endResrvDate], now)
  return notice ?? (date === today ? whyNotSold(hoursOf(common, today), now) : undefined)
}

/** A sale that ends on a day, without a time, lasts until the day is over. */
const endOf = (time: string) => destinationTime(time.length > 10 ? time : `${time} 24:00:00`)

export function findContactFault(
  { needsIdNo }: Pick<TicketOnSale, 'needsIdNo'>,
  { name, mobile, idCode, idNo }: OrderContact,
): string | undefined {
  if (!name.trim()) return '请输入联系人姓名'
  if (!validatePhone(mobile)) return '请输入联系人电话'
  if (!needsIdNo) return undefined
  const isRight = isDocumentNumber(idCode, idNo) && (idCode !== ID_CARD || identityCodeValidEasy(idNo))
  return isRight ? undefined : `请输入${name}正确的证件号`
}

function findCountFault({ rules }: TicketOnSale, { products, slot }: TicketChoice): string | undefined {
  const total = products.reduce((sum, { number }) => sum + number, 0)
  if (!total) {
    const reasons = products.map((line) => whyNone(line, slot))
    return (reasons.every(Boolean) && reasons[0]) || '请选择购买数量'
  }
  // If a product is sold by specification, the minimum applies only to the combinations that are bought.
  const short = products.find(
    ({ purchaseLimit, resrvNumMin, number, least }) =>
      purchaseLimit === purchaseLimits.PER_ORDER && (number || least) && number < (resrvNumMin || 0),
  )
  if (short) return `最少购买${short.resrvNumMin}张`
  const { purchaseLimit, resrvNumMin, resrvNumMax } = rules
  if (purchaseLimit === purchaseLimits.PER_ORDER && total < (resrvNumMin || 1)) return `限购${resrvNumMin}张`
  return total > (resrvNumMax || Infinity) ? `限购${resrvNumMax}张` : undefined
}

function findMissingCompanion(products: readonly OrderLine[]): string | undefined {
  const ordered = products.filter(({ number }) => number)
  const alone = ordered.find(({ joinSpecValue }) => {
    const wanted = joinSpecValue ? joinSpecValue.split(',') : []
    return (
      wanted.length && !ordered.some(({ skuGroup = '' }) => skuGroup.split(',').some((one) => wanted.includes(one)))
    )
  })
  return alone && `${alone.name}需要购买${alone.joinSpecValue}票作为同行人`
}
