import type { WriteOffCode } from '@/components/codes/writeOffCodes'
import { orderStates, productKinds, redeemStates } from '@/components/shop/orderDictionary'
import type { CheckedOrder, OrderResponse } from '@/pages/checkedPKG/records'
import type { StaffMember } from '../server'
import { course, shopOrders, type ShopOrder } from '../shop/orders'
import { idNumbers, moment, products } from '../world'
import { describe, isInTime, lastCheckOf, noteCheck } from './checks'
import { mayCheckStore } from './rights'

/** The orders of the operator's shop at the gate. Each piece has a code of its own. */

interface Piece {
  order: ShopOrder
  code: WriteOffCode
}

const findPiece = (text: string): Piece | undefined =>
  shopOrders.value
    .flatMap((order) => order.ticketCode.map((code) => ({ order, code })))
    .find(({ code }) => text && (`${code.code}` === text || code.assistCode === text))

function describePiece({ order }: Piece): CheckedOrder {
  const { orderId, productName, purchaserName, purchaserPhone, useStartTime, quantity, paidPrice } = order
  const product = products.find(({ id }) => id === order.productId)!
  return describe(product, {
    orderId,
    purchaserName,
    purchaserPhone,
    useStartTime,
    quantity,
    paidPrice,
    productName: productName ?? product.name,
    saleUnitPrice: product.currentPrice,
    purchaserRealName: order.realName ? 1 : 0,
    purchaserCardNo: order.realName ? idNumbers.林疏桐 : null,
    orderPersonList: order.orderPersonList,
    orderCheckRecord: lastCheckOf(orderId),
  })
}

/** The days on which it can be used. */
function periodOf({ businessTypeId, useStartTime, orderProductAttribute }: ShopOrder) {
  const { validityStartTime, validityEndTime } = orderProductAttribute ?? {}
  return businessTypeId === productKinds.TICKET ? [useStartTime, useStartTime] : [validityStartTime, validityEndTime]
}

function statusOf({ order, code }: Piece, member: StaffMember): number {
  const { ready, done } = course[order.businessTypeId]
  const [from, to] = periodOf(order)
  if (!mayCheckStore(member, order.saleSubMerchantId)) return redeemStates.FORBIDDEN
  if (Number(code.status) === 1 || order.status === done) return redeemStates.USED
  if (order.status === orderStates.TICKET_EXPIRED) return redeemStates.WRONG_TIME
  // Refunded, or about to be.
  if (order.status !== ready) return redeemStates.UNKNOWN
  return isInTime(from, to) ? redeemStates.VALID : redeemStates.WRONG_TIME
}

export function queryOwnOrder(text: string, member: StaffMember): OrderResponse {
  const piece = findPiece(text)
  if (!piece) return { status: redeemStates.UNKNOWN }
  const [from, to] = periodOf(piece.order)
  return {
    status: statusOf(piece, member),
    productName: piece.order.productName,
    useStartTime: from && `${from.slice(0, 10)} 00:00:00`,
    useEndTime: to && `${to.slice(0, 10)} 23:59:59`,
    orderDetailVO: describePiece(piece),
  }
}

export function writeOffOwnOrder(text: string, member: StaffMember): OrderResponse {
  const { status, orderDetailVO } = queryOwnOrder(text, member)
  if (status !== redeemStates.VALID) return { status, orderDetailVO }
  const { order, code } = findPiece(text)!
  code.status = 1
  if (order.ticketCode.every((one) => Number(one.status) === 1)) {
    Object.assign(order, { status: course[order.businessTypeId].done, completeTime: moment(), commentFlag: 1 })
  }
  const check = noteCheck({ orderType: 'autotrophy', code: order.orderId, order: orderDetailVO! }, member)
  return { status, orderDetailVO: check.order }
}
