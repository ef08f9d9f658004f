import type { WriteOffCode } from '@/components/codes/writeOffCodes'
import type { CheckedOrder, OrderResponse } from '@/pages/checkedPKG/records'
import type { StaffMember } from '../server'
import { course, shopOrders, type ShopOrder } from '../shop/orders'
import { moment, products } from '../world'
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
    purchaserCardNo: order.realName ? '529901199003070021' : null,
    orderPersonList: order.orderPersonList,
    orderCheckRecord: lastCheckOf(orderId),
  })
}

/** The days on which it can be used. */
function periodOf({ businessTypeId, useStartTime, orderProductAttribute }: ShopOrder) {
  const { validityStartTime, validityEndTime } = orderProductAttribute ?? {}
  return businessTypeId === '1' ? [useStartTime, useStartTime] : [validityStartTime, validityEndTime]
}

function statusOf({ order, code }: Piece, member: StaffMember): number {
  const { ready, done } = course[order.businessTypeId]
  const [from, to] = periodOf(order)
  if (!mayCheckStore(member, order.saleSubMerchantId)) return 1
  if (Number(code.status) === 1 || order.status === done) return 2
  if (order.status === 21) return 3
  // Refunded, or about to be.
  if (order.status !== ready) return 4
  return isInTime(from, to) ? 0 : 3
}

export function queryOwnOrder(text: string, member: StaffMember): OrderResponse {
  const piece = findPiece(text)
  if (!piece) return { status: 4 }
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
  if (status !== 0) return { status, orderDetailVO }
  const { order, code } = findPiece(text)!
  code.status = 1
  if (order.ticketCode.every((one) => Number(one.status) === 1)) {
    Object.assign(order, { status: course[order.businessTypeId].done, completeTime: moment(), commentFlag: 1 })
  }
  const check = noteCheck({ orderType: 'autotrophy', code: order.orderId, order: orderDetailVO! }, member)
  return { status, orderDetailVO: check.order }
}
