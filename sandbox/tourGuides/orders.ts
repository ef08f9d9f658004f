import type { CodeCheck, GuideIncome } from '@/pages/guide/admin/api'
import type { GuideOrderRequest } from '@/pages/guide/api'
import { guideOrderStates } from '@/pages/guide/records'
import type { GuideOrder } from '@/pages/guide/records'
import type { PayableOrder } from '../payments/payableOrder'
import { payBack } from '../payments/trades'
import { refuse, state, type Visitor } from '../server'
import { day, minutes, moment, priceOn } from '../world'
import { dayPrices, findGuide } from './guides'

/** The orders of tour guides, from the booking to the day when the guide redeems its code. Money in fen. */

export interface BookedGuide extends GuideOrder {
  status: number
  visitorId: string
  /** When the guide redeemed the code. */
  usedAt?: string
}

const { UNPAID, PAID, REFUNDING, READY, DONE } = guideOrderStates
const [CANCELLED, REFUNDED] = [2, 9]
const names: Record<number, string> = {
  [UNPAID]: '待付款',
  [CANCELLED]: '已取消',
  [PAID]: '已支付',
  [REFUNDING]: '退款中',
  [REFUNDED]: '已退款',
  [READY]: '待出游',
  [DONE]: '已完成',
}
const MINUTES_TO_PAY = 5
const REFUND_MS = 5000
/** The delay between the payment and the code. */
const ISSUING_MS = 1500

type Booking = Omit<GuideOrderRequest, 'remark'> & { visitorId: string; remark?: string }

function order(number: string, booking: Booking, facts: Partial<BookedGuide> = {}): BookedGuide {
  const guide = findGuide(booking.productId) ?? refuse('导游不存在')
  const orderTime = facts.orderTime ?? moment()
  return {
    remark: '',
    ...booking,
    orderId: `DY${number}`,
    payParentNo: `ZFDY${number}`,
    productName: guide.name,
    avatar: guide.avatar,
    status: UNPAID,
    orderTime,
    createTime: orderTime,
    useTime: `${booking.useTime} 00:00:00`,
    paidPrice: priceOn(booking.useTime, guide.dayPrice),
    ticketCode: [],
    ...facts,
  }
}

const issueCode = (one: BookedGuide, used = false) =>
  (one.ticketCode = [{ code: one.orderId.replace('DY', '55500'), status: used ? 1 : 0 }])

/** The first visitor has an order in each state, and the first guide has the orders of a whole season. */
function pastOrders(): BookedGuide[] {
  const own = { visitorId: '1001', purchaserName: '林疏桐', purchaserPhone: '13800001001' }
  const orders = [
    order('2001', { ...own, productId: '5002', useTime: day(2), quantity: 3 }, { orderTime: minutes(-1) }),
    order(
      '2002',
      { ...own, productId: '5001', useTime: day(), quantity: 2, remark: '老人同行，请走缓坡' },
      { status: READY, orderTime: moment(-2, '20:31:06') },
    ),
    order(
      '2003',
      { ...own, productId: '5003', useTime: day(4), quantity: 1 },
      { status: READY, orderTime: moment(-3, '08:12:44') },
    ),
    order(
      '2004',
      { ...own, productId: '5005', useTime: day(6), quantity: 4 },
      { status: PAID, orderTime: moment(-3, '07:55:10') },
    ),
    order(
      '2005',
      { ...own, productId: '5004', useTime: day(5), quantity: 2 },
      { status: REFUNDING, orderTime: moment(-5, '12:40:00') },
    ),
    order(
      '2006',
      { ...own, productId: '5002', useTime: day(-20), quantity: 2 },
      { status: DONE, orderTime: moment(-24, '19:02:18') },
    ),
    order(
      '2007',
      { ...own, productId: '5006', useTime: day(-30), quantity: 2 },
      { status: CANCELLED, orderTime: moment(-33, '10:00:00') },
    ),
    ...['田知秋', '小满', '阿黎', '老周'].flatMap((purchaserName, index) =>
      Array.from({ length: 6 }, (_, turn) =>
        order(
          `10${index}${turn}`,
          {
            visitorId: `100${index + 4}`,
            purchaserName,
            purchaserPhone: `1380000100${index + 4}`,
            productId: '5001',
            useTime: day(-3 - turn * 16 - index * 4),
            quantity: 1 + ((turn + index) % 4),
          },
          { status: DONE, orderTime: moment(-6 - turn * 16 - index * 4, '21:10:00') },
        ),
      ),
    ),
  ]
  for (const one of orders) {
    if (one.status === READY || one.status === DONE) issueCode(one, one.status === DONE)
    if (one.status === DONE) one.usedAt = one.useTime.replace('00:00:00', '09:05:00')
  }
  return orders.sort((a, b) => b.orderTime.localeCompare(a.orderTime))
}

const orders = state('guideOrders', pastOrders)

/** All orders in their current state. Those that weren't paid in time are cancelled. */
function current(): BookedGuide[] {
  for (const one of orders.value)
    if (one.status === UNPAID && one.orderTime <= minutes(-MINUTES_TO_PAY)) one.status = CANCELLED
  return orders.value
}

export const takenOn = (guideId: string) => (date: string) =>
  current().filter(
    ({ productId, useTime, status }) =>
      productId === guideId && useTime.startsWith(date) && ![CANCELLED, REFUNDED].includes(status),
  ).length

export const asSent = (one: BookedGuide): GuideOrder => ({ ...one, statusName: names[one.status] })

/* ---------- the visitor ---------- */

export const ordersOf = ({ id }: Visitor) => current().filter(({ visitorId }) => visitorId === id)

export const findOrder = (visitor: Visitor, orderId: string) =>
  ordersOf(visitor).find((one) => one.orderId === orderId) ?? refuse('订单不存在')

export function book(visitor: Visitor, request: GuideOrderRequest): BookedGuide {
  const guide = findGuide(request.productId) ?? refuse('导游不存在')
  const { useTime, quantity, purchaserName, purchaserPhone } = request
  if (!purchaserName || !purchaserPhone || !(quantity > 0)) refuse('请填写完整的游客信息')
  const [price] = dayPrices(guide, useTime, useTime, takenOn(guide.id))
  if (!price || useTime < day() || useTime > day(31)) refuse('导游当天不接受预订')
  if (price.inventory <= price.purchasedNumber) refuse('当天已约满，请选择其他日期')
  const placed = order(`${Date.now()}${orders.value.length}`, { ...request, visitorId: visitor.id })
  orders.value.unshift(placed)
  return placed
}

export function refund(visitor: Visitor, orderId: string): void {
  const one = findOrder(visitor, orderId)
  if (one.status !== PAID && one.status !== READY) refuse('订单状态已变更，无法退款')
  one.status = REFUNDING
  setTimeout(() => {
    one.status = REFUNDED
    payBack(one.payParentNo, visitor.id, one.paidPrice)
  }, REFUND_MS)
}

/** The orders for the platform's pay service. */
export const guideOrders = (): PayableOrder[] =>
  current().map((one) => {
    function checkUnpaid() {
      if (one.status === CANCELLED) refuse('订单已超时取消，请重新预订')
      if (one.status !== UNPAID) refuse('订单已支付，请勿重复支付')
    }
    return {
      payNo: one.payParentNo,
      visitorId: one.visitorId,
      amount: one.paidPrice,
      businessTypeId: 40,
      orderId: one.orderId,
      checkUnpaid,
      pay: () => {
        checkUnpaid()
        one.status = PAID
        setTimeout(() => {
          if (one.status !== PAID) return
          one.status = READY
          issueCode(one)
        }, ISSUING_MS)
      },
    }
  })

/* ---------- the guide ---------- */

export const ordersOfGuide = (guideId: string) => current().filter(({ productId }) => productId === guideId)

/** Whether the guide can redeem a code now: see `CodeCheck`. */
export function checkCode(guideId: string, code: string): CodeCheck & { order: BookedGuide | null } {
  const found = current().find(({ ticketCode }) => ticketCode?.some((one) => one.code === code))
  if (!found) return { order: null, status: 4 }
  if (found.productId !== guideId) return { order: null, status: 1 }
  if (found.status === DONE) return { order: found, status: 2 }
  if (found.status !== READY) return { order: found, status: 5 }
  return { order: found, status: found.useTime.startsWith(day()) ? 0 : 3 }
}

export function redeem(guideId: string, code: string): void {
  const { order: found, status } = checkCode(guideId, code)
  if (!found || status !== 0) refuse(status === 2 ? '订单已经被核销过' : '该订单当前不能核销')
  Object.assign(found, { status: DONE, usedAt: moment() })
  issueCode(found, true)
}

const sum = (some: readonly BookedGuide[]) => some.reduce((fen, { paidPrice }) => fen + paidPrice, 0)

export function incomeOf(guideId: string): GuideIncome {
  const own = ordersOfGuide(guideId)
  const done = own.filter(({ status }) => status === DONE)
  return {
    todayIncome: sum(own.filter((one) => [READY, DONE].includes(one.status as 10) && one.useTime.startsWith(day()))),
    totalIncome: sum(done),
    monthIncome: sum(done.filter(({ usedAt }) => usedAt?.startsWith(day().slice(0, 7)))),
  }
}

/** For tests: changes an order. */
export const change = ({ orderId, ...fields }: { orderId: string } & Partial<GuideOrder>) =>
  void Object.assign(orders.value.find((one) => one.orderId === orderId) ?? refuse('订单不存在'), fields)
