import { orderStates, productKinds, redeemStates } from '@/components/shop/orderDictionary'
import type { OrderResponse } from '@/pages/checkedPKG/records'
import { refuse, state, type StaffMember } from '../server'
import { day, products } from '../world'
import { describe, isInTime, lastCheckOf, noteCheck } from './checks'
import { mayCheckStore } from './rights'

/** Orders from other travel platforms. All pieces of an order have the same code, and are redeemed one by one. */

interface OtaOrder {
  code: string
  productId: string
  quantity: number
  used: number
  /** The first and the last day on which the order can be used. */
  from: string
  to: string
  buyer: [name: string, phone: string]
}

const order = (
  number: number,
  productId: string,
  quantity: number,
  [from, to]: [number, number],
  name: string,
  used = 0,
): OtaOrder => ({
  code: `OTA88002600${number}`,
  productId,
  quantity,
  used,
  from: day(from),
  to: day(to),
  buyer: [name, `139000022${number}`],
})

/**
 * Usable today: a ticket, two tickets with one code, a voucher and a study tour. Not usable: an order that is used up,
 * one for a later day, and an expired one.
 */
const orders = state<OtaOrder[]>('otaOrders', () => [
  order(11, '3010', 1, [0, 0], '沈既白'),
  order(12, '3010', 2, [0, 0], '许青禾'),
  order(13, '3008', 1, [-5, 40], '罗一鸣'),
  order(14, '3012', 1, [-1, 1], '彭小舟'),
  order(15, '3009', 1, [-9, 30], '顾南星', 1),
  order(16, '3010', 1, [4, 4], '简书宁'),
  order(17, '3010', 1, [-4, -4], '程远'),
])

const { TICKET_READY, TICKET_USED, VOUCHER_READY, VOUCHER_USED } = orderStates
const openStates: readonly number[] = [TICKET_READY, TICKET_USED, VOUCHER_READY, VOUCHER_USED]

const findOrder = (text: string) => orders.value.find(({ code }) => code === text)

function statusOf({ productId, used, from, to }: OtaOrder, member: StaffMember): number {
  const { businessTypeId, subMchId } = products.find(({ id }) => id === productId)!
  const isTicket = businessTypeId === productKinds.TICKET
  if (!mayCheckStore(member, subMchId)) return redeemStates.FORBIDDEN
  if (!isInTime(from, to)) return to < day() ? orderStates.TICKET_EXPIRED : redeemStates.WRONG_TIME
  // Even a used order may have unused pieces: only the other platform knows.
  if (used) return isTicket ? TICKET_USED : VOUCHER_USED
  return isTicket ? TICKET_READY : VOUCHER_READY
}

export function queryOtaOrder(text: string, member: StaffMember): OrderResponse {
  const found = findOrder(text)
  if (!found) return { status: redeemStates.UNKNOWN }
  const { code, productId, quantity, from, to, buyer } = found
  const product = products.find(({ id }) => id === productId)!
  const [purchaserName, purchaserPhone] = buyer
  return {
    status: statusOf(found, member),
    productName: product.name,
    useStartTime: `${from} 00:00:00`,
    useEndTime: `${to} 23:59:59`,
    orderDetailVO: describe(product, {
      orderId: code,
      quantity,
      purchaserName,
      purchaserPhone,
      useStartTime: `${from} 00:00:00`,
      saleMerchantName: '远山旅行网',
      totalPrice: product.currentPrice * quantity,
      price: product.currentPrice,
      orderCheckRecord: lastCheckOf(code),
    }),
  }
}

/** Returns the id of the record. */
export function writeOffOtaOrder(text: string, member: StaffMember): string {
  const { status, orderDetailVO } = queryOtaOrder(text, member)
  if (!openStates.includes(status)) refuse('该订单当前不可核销')
  const found = findOrder(text)!
  if (found.used >= found.quantity) refuse('该订单已全部核销')
  found.used++
  return noteCheck({ orderType: 'OTA', code: text, order: orderDetailVO! }, member).id
}
