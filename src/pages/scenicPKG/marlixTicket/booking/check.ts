import { destinationDate, destinationTime, serverNow } from '@/utils/dates'
import { validatePhone } from '@/utils/filters'
import { identityCodeValidEasy } from '@/utils/identityCode'
import { isDocumentNumber } from '../documents'
import type { IdCode } from '../types'
import type { OrderLine, TicketChoice } from './choice'
import type { TicketOnSale } from './product'

/** Who orders. */
export interface OrderContact {
  name: string
  mobile: string
  idCode: IdCode
  idNo: string
}

/** What keeps an order from being sent, in the words for the visitor: the first that applies. */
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
    findCountFault(product, choice.products) ??
    (product.realName && choice.products.some(({ number, contactList }) => number && number !== contactList.length)
      ? '门票数和持票人数不一致'
      : undefined) ??
    findMissingCompanion(choice.products)
  )
}

/** A missing bound limits nothing. */
function findTimeFault({ common }: TicketOnSale, { date }: TicketChoice, now: number): string | undefined {
  const today = destinationDate(now)
  if (date < today) return '该日期不可购买'
  if (date > today) return undefined
  const isOutside = (begin?: string | null, end?: string | null) =>
    (begin && now <= destinationTime(begin)) || (end && now >= endOf(end))
  const at = (time?: string | null) => time && `${today} ${time}`
  const tell = (begin?: string | null, end?: string | null) =>
    `预订失败，销售时段为：${begin || '不限'} 至 ${end || '不限'}`

  const { beginResrvDate, endResrvDate, todayBuyBeginTime, todayBuyEndTime } = common
  if (isOutside(beginResrvDate, endResrvDate)) return tell(beginResrvDate, endResrvDate)
  if (isOutside(at(todayBuyBeginTime), at(todayBuyEndTime))) return tell(todayBuyBeginTime, todayBuyEndTime)
  return undefined
}

/** A sale that ends on a day, without a time, lasts until the day is over. */
const endOf = (time: string) => destinationTime(time.length > 10 ? time : `${time} 24:00:00`)

function findContactFault({ needsIdNo }: TicketOnSale, { name, mobile, idCode, idNo }: OrderContact) {
  if (!name.trim()) return '请输入联系人姓名'
  if (!validatePhone(mobile)) return '请输入联系人电话'
  if (!needsIdNo) return undefined
  const isRight = isDocumentNumber(idCode, idNo) && (idCode !== '01' || identityCodeValidEasy(idNo))
  return isRight ? undefined : `请输入${name}正确的证件号`
}

function findCountFault({ rules }: TicketOnSale, products: readonly OrderLine[]): string | undefined {
  const total = products.reduce((sum, { number }) => sum + number, 0)
  if (!total) {
    const isClosed = products.length && products.every((line) => line.isClosed === 'T')
    return isClosed ? '该日期不可购买' : '请选择购买数量'
  }
  // What is sold by specification is bought in some of its combinations, not in all.
  const short = products.find(
    ({ purchaseLimit, resrvNumMin, number, least }) =>
      purchaseLimit === 1 && (number || least) && number < (resrvNumMin || 0),
  )
  if (short) return `最少购买${short.resrvNumMin}张`
  const { purchaseLimit, resrvNumMin, resrvNumMax } = rules
  if (purchaseLimit === 1 && total < (resrvNumMin || 1)) return `限购${resrvNumMin}张`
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
