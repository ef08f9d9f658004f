import type { PackCheckRequest, PackOrder, PackOrderRequest } from '@/pages/scenicPKG/marlixTicket/packages/api'
import { bookingStates, mxOrderStates, paymentStates } from '@/utils/marlix/codes'
import type { MxOrderSummary } from '@/utils/marlix/orders'
import { picture, refuse, state, type Visitor } from '../server'
import { couponsOf, discountOf, returnCoupon, useCoupon } from '../tickets/coupons'
import { returnTickets, takeTickets, ticketsLeft, type Part } from '../tickets/stock'
import type { VendorOrder } from '../vendorOrders/vendorOrder'
import { day, daysAhead, idNumbers, moment, visitors } from '../world'
import { findPackage, packagePrice, packagesLeft, takePackages } from './catalogue'

/** Package orders: booked, paid in time or cancelled, refunded for a fee. */

const TO_PAY_MS = 15 * 60_000
/** How long the vendor reviews a refund before it returns the money. */
const REVIEW_MS = 20_000
/** The share that the vendor keeps of refunds less than three days in advance. */
const FEE = 0.2

interface StoredPackage {
  record: PackOrder
  visitorId: string
  productCode: string
  count: number
  date: string
  ticketDay: string
  part: Part
  couponNo?: string
  payUntil: number
  refundedAt?: number
  /** Payments, also those in the vendor's shop, and refunds as negative numbers. */
  money: number[]
}

type Booking = Pick<PackOrderRequest, 'timeFrameCode' | 'subAreaName' | 'packDesc'> & {
  bookOrderInfoRQ: Pick<
    PackOrderRequest['bookOrderInfoRQ'],
    'productCode' | 'rmNum' | 'fromDate' | 'toDate' | 'ticketUseDay' | 'guests' | 'ticketOwner' | 'couponDetailCodes'
  >
}

const partOf = ({ timeFrameCode, subAreaName }: Pick<PackCheckRequest, 'timeFrameCode' | 'subAreaName'>): Part => ({
  slot: timeFrameCode || undefined,
  seats: subAreaName || undefined,
})

/** Refuses a stay or a ticket that isn't available. */
export function checkPlace(request: Partial<PackCheckRequest>): void {
  const { productCode = '', fromDate = '', toDate = '', ticketUseDay = '', rmNum = 0 } = request
  const { timeFrameCode = '', subAreaName = '' } = request
  const pack = findPackage(productCode)
  const { ticket, count, nights } = pack
  if (!(rmNum > 0)) refuse('请选择购买数量')
  if (daysAhead(toDate) - daysAhead(fromDate) !== nights) refuse('入住天数不符')
  if (ticketUseDay < fromDate || ticketUseDay > toDate) refuse('游玩日期不在入住期间')
  if (packagesLeft(pack, fromDate) < rmNum) refuse('该日期套餐已售罄，请选择其他日期')
  if (ticket.slots && !ticket.slots.some(({ code }) => code === timeFrameCode)) refuse('请选择游玩时间')
  if (ticket.seats && !(subAreaName in ticket.seats)) refuse('请选择座位区域')
  const part = partOf({ timeFrameCode, subAreaName })
  if (ticketsLeft(ticket, ticketUseDay, part) < count * rmNum) refuse('所选时段余票不足，请重新选择')
}

function write(number: string, request: Booking, paid: number, couponName?: string): PackOrder {
  const { productCode, rmNum, fromDate, toDate, ticketUseDay, guests, ticketOwner } = request.bookOrderInfoRQ
  const { descript, hotel, room, nights, ticket, count, meal } = findPackage(productCode)
  const slot = ticket.slots?.find(({ code }) => code === request.timeFrameCode)
  const group = { hotelGroupCode: 'VELMORA' }
  return {
    qrCodeShowType: nights ? 'HX' : 'QPM',
    order: {
      ...group,
      orderCode: number,
      paySta: paymentStates.UNPAID,
      sta: bookingStates.READY,
      payRate: paid,
      rateSum: paid,
      hotelCode: hotel?.code,
    },
    resrvBase: {
      ...group,
      mxRsvNo: number,
      productDesc: descript,
      dep: toDate,
      createDatetime: moment(),
      rateSum: paid,
      paySta: paymentStates.UNPAID,
      sta: bookingStates.READY,
    },
    resrvBasePms: hotel && {
      hotelInfo: { hotelDesc: hotel.name },
      rmtypeDesc: room,
      rmnum: rmNum,
      arrStr: `${fromDate} 14:00:00`,
      depStr: `${toDate} 12:00:00`,
    },
    guestList: (ticketOwner.length ? ticketOwner : guests).map(({ name, mobile, idCode, idNo }) => ({
      name,
      mobile,
      idCode,
      idNo,
    })),
    rsvTicketList: [
      {
        productDesc: ticket.name + (slot ? `（${slot.name}）` : ''),
        startDate: ticketUseDay,
        endDate: ticketUseDay,
        ticketNum: count * rmNum,
      },
    ],
    mxRsvPosList: meal ? [{ productDesc: meal.name, num: rmNum, pcDesc: meal.place }] : [],
    couponList: couponName ? [{ descript: couponName }] : [],
  }
}

/** The packages that the first visitor had booked before the sandbox started. */
function ordersOfBefore(): StoredPackage[] {
  const { id, member } = visitors()[0]!
  const contact = { name: member!.name, mobile: member!.mobile, idCode: '01', idNo: idNumbers.林疏桐 } as const
  return [
    { number: 'MP20001003', productCode: 'PACK-LX1', later: 9, sta: bookingStates.READY, isFromShop: true },
    { number: 'MP20001002', productCode: 'PACK-YYS2', later: 6, sta: bookingStates.READY },
    { number: 'MP20001001', productCode: 'PACK-SQ1', later: -25, sta: bookingStates.DONE },
  ].map(({ number, productCode, later, sta, isFromShop }) => {
    const pack = findPackage(productCode)
    const [date, toDate] = [day(later), day(later + pack.nights)]
    const slot = pack.ticket.slots?.[0]?.code ?? ''
    const booking = { productCode, rmNum: 1, fromDate: date, toDate, ticketUseDay: date, guests: [contact] }
    const record = write(
      number,
      {
        timeFrameCode: slot,
        subAreaName: '',
        packDesc: pack.descript,
        bookOrderInfoRQ: { ...booking, ticketOwner: [], couponDetailCodes: '' },
      },
      pack.price,
    )
    record.resrvBase.createDatetime = moment(Math.min(later, 0) - 3, '21:08:12')
    for (const part of [record.order, record.resrvBase])
      Object.assign(part, { paySta: isFromShop ? paymentStates.UNPAID : paymentStates.PAID, sta })
    if (isFromShop) record.order.shopCodeValue = pack.price
    return {
      record,
      visitorId: id,
      productCode,
      count: 1,
      date,
      ticketDay: date,
      part: {},
      payUntil: 0,
      money: [pack.price],
    }
  })
}

const orders = state<StoredPackage[]>('packageOrders', ordersOfBefore)

const mark = ({ record }: StoredPackage, now: { sta?: string; paySta?: string }) => {
  for (const part of [record.order, record.resrvBase]) Object.assign(part, now)
}

/** Places an order and returns its number. Refuses if any part isn't available, and then takes nothing. */
export function bookPackage(request: PackOrderRequest, visitor: Visitor): string {
  const { timeFrameCode, subAreaName, bookOrderInfoRQ: booking } = request
  const { productCode, rmNum: count, fromDate: date, ticketUseDay: ticketDay, couponDetailCodes: couponNo } = booking
  checkPlace({ ...booking, timeFrameCode, subAreaName })
  const pack = findPackage(productCode)
  const [least, most] = pack.perOrder ?? [1, 99]
  if (!request.shopOrderNo && (count < least || count > most)) refuse(`每单可购${least}至${most}份`)
  if (!booking.rsvMan || !/^1\d{10}$/.test(booking.mobile)) refuse('请填写联系人姓名和手机号')
  const idNos = booking.ticketOwner.map(({ idNo }) => idNo)
  if (pack.realName && (idNos.length !== pack.count * count || new Set(idNos).size < idNos.length)) {
    refuse('每张门票需要一位不同的持票人')
  }

  const memberId = visitor.member?.memberId ?? ''
  const full = packagePrice(pack, date) * count
  const coupon = couponNo
    ? (couponsOf(memberId).find((one) => one.couponNo === couponNo) ?? refuse('优惠券不可使用'))
    : undefined
  const due = Math.round((full - (coupon ? discountOf(coupon, full) : 0)) * 100) / 100
  const part = partOf(request)
  takePackages(pack, date, count)
  takeTickets(pack.ticket, ticketDay, pack.count * count, part)
  if (coupon) useCoupon(memberId, coupon.couponNo)

  const number = `MP${Date.now()}${orders.value.length}`
  const record = write(number, request, due, coupon?.couponName)
  const paidInShop = request.shopOrderNo ? pack.price * count : 0
  if (paidInShop) record.order.shopCodeValue = paidInShop
  orders.value.unshift({
    record,
    visitorId: visitor.id,
    productCode,
    count,
    date,
    ticketDay,
    part,
    couponNo: coupon?.couponNo,
    payUntil: Date.now() + TO_PAY_MS,
    money: paidInShop ? [paidInShop] : [],
  })
  return number
}

const isUnpaid = ({ record }: StoredPackage) =>
  record.order.paySta === paymentStates.UNPAID && record.order.sta === bookingStates.READY

/** What is left to pay, in addition to what the vendor's shop has taken. */
const dueOf = ({ record: { order } }: StoredPackage) =>
  Math.max(0, Math.round((Number(order.payRate) - Number(order.shopCodeValue ?? 0)) * 100) / 100)

/** If the vendor's shop has taken the whole price, an order stays unpaid in the vendor's records, like a free one. */
const isPaid = (order: StoredPackage) =>
  order.record.order.paySta === paymentStates.PAID || (isUnpaid(order) && Boolean(order.money.length) && !dueOf(order))

/**
 * Closes an order, and returns a `share` of what was paid. Its packages and tickets are on sale again, and the visitor
 * gets the coupon back.
 */
function close(order: StoredPackage, share = 1): void {
  const paid = order.money.reduce((sum, amount) => sum + amount, 0)
  if (paid) order.money.push(-Math.round(paid * share * 100) / 100)
  const pack = findPackage(order.productCode)
  takePackages(pack, order.date, -order.count)
  returnTickets(pack.ticket, order.ticketDay, pack.count * order.count, order.part)
  if (order.couponNo) returnCoupon(order.couponNo)
  mark(order, { sta: bookingStates.CANCELLED })
}

/** Updates the order: its time to pay may have run out, or a refund may have gone through. */
function settle(order: StoredPackage): StoredPackage {
  const { order: sold } = order.record
  if (isUnpaid(order) && dueOf(order)) {
    sold.leftTimeSeconds = Math.max(0, Math.ceil((order.payUntil - Date.now()) / 1000))
    // The vendor leaves it to the app to cancel in time, and cancels the order itself a little later.
    if (order.payUntil + 60_000 < Date.now()) close(order)
  } else sold.leftTimeSeconds = 0
  if (order.refundedAt && order.refundedAt <= Date.now()) mark(order, { paySta: paymentStates.REFUNDED })
  return order
}

export const findPackageOrder = (number: string, visitor?: Visitor): StoredPackage =>
  settle(
    orders.value.find(
      ({ record, visitorId }) => record.resrvBase.mxRsvNo === number && (!visitor || visitor.id === visitorId),
    ) ?? refuse('订单不存在'),
  )

const isSoon = ({ date }: StoredPackage) => daysAhead(date) < 3

export function cancelRule(order: StoredPackage) {
  const { sta } = order.record.order
  const isOpen = sta === bookingStates.READY || sta === bookingStates.UNCONFIRMED
  if (!isOpen || daysAhead(order.date) < 0) return { resultCode: '1' }
  const fee = isPaid(order) && isSoon(order)
  return {
    resultCode: '0',
    isDeduct: fee ? 'T' : 'F',
    deductTip: fee ? `现在退款将扣除${FEE * 100}%手续费，是否继续？` : '',
  } as const
}

/** The vendor's response to a refund. Its `resultCode` is "0" if the money goes back. */
export function refundPackage(order: StoredPackage) {
  if (!isPaid(order) || order.record.order.sta !== bookingStates.READY)
    return { resultCode: '1', resultMsg: '订单状态已变化，无法退款' }
  close(order, isSoon(order) ? 1 - FEE : 1)
  mark(order, { paySta: paymentStates.REFUNDING })
  order.refundedAt = Date.now() + REVIEW_MS
  return { resultCode: '0', resultMsg: '退款申请已提交' }
}

function checkUnpaid(order: StoredPackage): void {
  const { sta, paySta } = order.record.order
  if (sta !== bookingStates.READY) refuse('订单已取消，无法支付')
  if (paySta !== paymentStates.UNPAID || !dueOf(order)) refuse('订单已支付，请勿重复支付')
}

function statusOf(order: StoredPackage): number {
  const { sta, paySta } = order.record.order
  if (paySta === paymentStates.REFUNDING) return mxOrderStates.REFUNDING
  if (paySta === paymentStates.REFUNDED) return mxOrderStates.REFUNDED
  if (sta === bookingStates.CANCELLED) return mxOrderStates.CANCELLED
  if (sta === bookingStates.DONE) return mxOrderStates.DONE
  return paySta === paymentStates.UNPAID && dueOf(order) ? mxOrderStates.UNPAID : mxOrderStates.READY
}

function summaryOf(order: StoredPackage): MxOrderSummary {
  const { record, productCode, date } = order
  const { cover, hotel } = findPackage(productCode)
  return {
    channel: 'pack',
    orderNo: record.resrvBase.mxRsvNo,
    orderStatus: statusOf(order),
    paySta: `${record.order.paySta}`,
    title: record.resrvBase.productDesc ?? '',
    link: picture(cover),
    orderTimeStr: `${hotel ? '入住' : '游玩'}日期 ${date}`,
    price: Number(record.order.payRate),
    hotelCode: hotel?.code ?? '',
    hotelGroupCode: 'VELMORA',
  }
}

/** Package orders for the list of everything that the vendor sells. */
export const packageOrders = (visitor?: Visitor): VendorOrder[] =>
  orders.value
    .filter(({ visitorId }) => !visitor || visitorId === visitor.id)
    .map(settle)
    .map((order) => ({
      summary: summaryOf(order),
      amount: dueOf(order),
      checkUnpaid: () => checkUnpaid(order),
      pay() {
        checkUnpaid(order)
        order.money.push(dueOf(order))
        mark(order, { paySta: paymentStates.PAID })
      },
      cancel() {
        if (!isUnpaid(order) || isPaid(order)) refuse('订单状态已变化，无法取消')
        close(order)
      },
      review: () => refuse('该订单不能评价'),
    }))
