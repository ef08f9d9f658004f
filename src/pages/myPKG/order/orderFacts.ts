import type { Fact } from '@/components/layout/facts'
import { invalidCodeNotes, orderStates, productKinds } from '@/components/shop/orderDictionary'
import type { PlatformOrder } from '@/components/shop/orders'
import { isReturnable } from '@/components/shop/products'
import { fmtPhone, formatDate, inYuan, round, yuan } from '@/utils/filters'
import { textOf } from '@/utils/requests/oddAnswers'

/** The facts that an order's page shows. */

const { TICKET, VOUCHER, HOTEL, GOODS, TOUR } = productKinds
const day = (time: unknown) => textOf(time).slice(0, 10)
const time = (text: unknown) => textOf(text).slice(0, 5)

/** The chosen specifications, separated by ";". */
export const specOf = ({ skuName }: Pick<PlatformOrder, 'skuName'>): string => textOf(skuName).replaceAll('/', ';')

function amounts({ discountPrice, paidPrice, currentPrice }: PlatformOrder): Fact[] {
  if (!((discountPrice ?? 0) > 0)) return [{ name: '订单金额:', value: yuan(currentPrice), isPrice: true }]
  return [
    { name: '优惠金额:', value: `-${yuan(discountPrice)}` },
    { name: '实付金额:', value: yuan(paidPrice), isPrice: true },
  ]
}

const count = ({ quantity }: PlatformOrder): Fact => ({ name: '商品数量:', value: Boolean(quantity) && `x${quantity}` })
const unitPrice = ({ currentPrice, quantity }: PlatformOrder): Fact => ({
  name: '商品单价:',
  value: Boolean(quantity) && yuan(round(currentPrice / quantity)),
})

function stay({ quantity, hotelSpecification: nights, currentPrice, ...order }: PlatformOrder): Fact[] {
  const { useStartTime, useEndTime, discountPrice, paidPrice } = order
  const rooms = quantity ? `${quantity}间` : ''
  return [
    { name: '商品单价:', value: Boolean(quantity) && `¥${round(inYuan(currentPrice / quantity / (nights || 1)), 2)}` },
    { name: '入住日期:', value: formatDate(day(useStartTime), 'MM月dd日') },
    { name: '离店日期:', value: `${formatDate(day(useEndTime), 'MM月dd日')} 共${rooms}${nights ?? 1}晚` },
    { name: '优惠金额:', value: (discountPrice ?? 0) > 0 && `-${yuan(discountPrice)}` },
    { name: '实付款:', value: yuan(paidPrice), isPrice: true },
  ]
}

function visit({ useStartTime, orderProductAttribute: sold }: PlatformOrder): Fact[] {
  const slot = sold?.periodStartTime && `${time(sold.periodStartTime)}-${time(sold.periodEndTime)}`
  return [
    { name: '游玩日期:', value: day(useStartTime) },
    { name: '游玩时段:', value: slot },
  ]
}

function validity(order: PlatformOrder): Fact[] {
  const { validityStartTime: from, validityEndTime: to, returnableEndTime } = order.orderProductAttribute ?? {}
  return [
    { name: '有效期:', value: from === to || !from ? to : `${from} 至 ${to}` },
    { name: '截止退款:', value: isReturnable(order) && returnableEndTime },
  ]
}

/** The fact that the list of orders shows beside an order's kind. */
export function shortFact({ businessTypeId, quantity, hotelSpecification, useStartTime }: PlatformOrder): string {
  if (businessTypeId === HOTEL) return `规格: ${quantity ? `${quantity}间 ` : ''}${hotelSpecification ?? 1}晚`
  return businessTypeId === TICKET && useStartTime ? `游玩日期：${day(useStartTime)}` : ''
}

/** The quantity, the price and the dates of an order, depending on its kind. */
export function productFacts(order: PlatformOrder): Fact[] {
  switch (order.businessTypeId) {
    case GOODS:
      return [{ name: '商品规格:', value: specOf(order) }, ...[count(order), unitPrice(order), ...amounts(order)]]
    case HOTEL:
      return stay(order)
    case TICKET:
      return [count(order), unitPrice(order), ...amounts(order), ...visit(order)]
    case VOUCHER:
    case TOUR:
      return [count(order), unitPrice(order), ...amounts(order), ...validity(order)]
    default:
      return []
  }
}

/** The buyer, and the visitors or hotel guests. */
export function peopleOf(order: PlatformOrder): { title: string; facts: Fact[] }[] {
  const { purchaserName, purchaserPhone, businessTypeId, orderPersonList } = order
  const buyer = [
    { name: '预订人:', value: purchaserName },
    { name: '手机号:', value: fmtPhone(purchaserPhone) },
  ]
  const guest = { [TICKET]: '游客', [HOTEL]: '入住人' }[businessTypeId as string]
  const named = orderPersonList.filter(({ name }) => name)
  const guests = named.map(({ name }, index) => ({ name: `${guest}${index + 1}:`, value: name }))
  return [
    { title: '预订人信息', facts: buyer },
    ...(guest && guests.length ? [{ title: `${guest}信息`, facts: guests }] : []),
  ]
}

export const numberFacts = (order: PlatformOrder): Fact[] => [
  { name: '父订单编号:', value: order.parentId },
  { name: '订单编号:', value: order.orderId },
  { name: '下单时间:', value: order.orderTime },
  ...(order.payNo
    ? [
        { name: '支付编号:', value: order.payNo },
        { name: '支付方式:', value: order.payMethodName },
        { name: '支付时间:', value: order.payTime },
      ]
    : []),
  { name: '完成时间:', value: order.completeTime },
]

/* ---------- codes ---------- */

const { REFUND_REQUESTED, REFUNDING, REFUND_FAILED, TICKET_READY, TICKET_USED } = orderStates
/** The states of tickets that have been issued, and neither refunded nor missed. */
const issuedStates: readonly number[] = [REFUND_REQUESTED, REFUNDING, REFUND_FAILED, TICKET_READY, TICKET_USED]

/** Whether the identity card alone opens the gate. */
export const takesIdCard = ({ businessTypeId, realName, status }: PlatformOrder): boolean =>
  businessTypeId === TICKET && Boolean(realName) && issuedStates.includes(status)

/** Says what the visitor can show at the store, or why their codes no longer work. */
export const codeNote = (order: PlatformOrder): string =>
  invalidCodeNotes[order.status] ??
  `凭${takesIdCard(order) ? '身份证、' : ''}二维码${order.ticketCode[0]?.assistCode ? '或券码' : ''}到商家进行消费`
