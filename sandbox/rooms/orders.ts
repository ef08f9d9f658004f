import type { MemberCoupon, ReservationCheck, RoomOrder } from '@/pages/hotelPKG/records'
import type { ReservationRequest } from '@/pages/hotelPKG/booking/requests'
import { bookingStates, cancelConditions, mxOrderStates, paymentStates } from '@/utils/marlix/codes'
import type { MxOrderSummary } from '@/utils/marlix/orders'
import { refuse, state, type Visitor } from '../server'
import type { VendorOrder } from '../vendorOrders/vendorOrder'
import { daysAhead, moment } from '../world'
import { findOffer, nightPrice, nightsOf, roomsLeft, takeRooms, type Offer } from './catalogue'
import { findCoupons, returnCoupons, roomCouponCodes, roomDiscount, useCoupons } from './coupons'
import { ordersOfBefore } from './ordersOfBefore'
import { roomPicture } from './records'

/** Room orders: booked, paid in time or cancelled, refunded by the rules of their rate. */

export const MINUTES_TO_PAY = 30
/** How long the vendor reviews a refund before it returns the money. */
const REVIEW_MS = 20_000

export interface StoredRoom {
  record: RoomOrder
  visitorId: string
  couponNos: string[]
  /** When the money is returned, in ms. */
  refundedAt?: number
  /** Payments, and refunds as negative numbers. */
  money: number[]
}

const yuan = (cents: number) => Math.round(cents) / 100
const sum = (prices: number[]) => yuan(prices.reduce((total, price) => total + Math.round(price * 100), 0))

/** Returns whether a stay is available now, and its price. */
export function checkStay({ productCode, hotelCode, bookOrderInfoRQ: stay }: ReservationRequest): ReservationCheck {
  const no = (message: string): ReservationCheck => ({ isBookAble: 1, message })
  const offer = findOffer(productCode)
  const { hotel, room, rate } = offer
  const nights = nightsOf(stay.arr, stay.dep)
  const rooms = Number(stay.rmNum)
  const [least, most] = rate.perOrder ?? [1, 5]
  if (hotel.code !== hotelCode) return no('酒店与价格不符')
  if (!nights.length || daysAhead(stay.arr) < 0) return no('入住日期已过，请重新选择')
  if (rate.stopped || rate.closed || daysAhead(stay.dep) > 90) return no('该价格暂不可订')
  if (!(rooms >= least && rooms <= most)) return no(`每单可订${least}至${most}间`)
  const left = roomsLeft(hotel, room, nights)
  if (left < rooms) return no(left ? `该房型仅剩${left}间` : '该房型已订完，请选择其他房型')
  const everyDayDetails = nights.map((rsvDate) => ({ rsvDate, realPrice: nightPrice(offer, rsvDate) }))
  const { cancelCondition, cancelPrehour, payMethod, ticket } = rate
  return {
    isBookAble: 0,
    message: '',
    productCode,
    everyDayDetails,
    rateSum: sum(everyDayDetails.flatMap(({ realPrice }) => Array<number>(rooms).fill(realPrice))),
    mxProductDetailDto: {
      payMethod,
      ticket,
      tickets: ticket === 'NONE' ? '' : roomCouponCodes,
      cancelCondition,
      cancelPrehour,
      cancelPretime: '12:00',
      cancelPredays: 0,
      prepayHoldTimeMax: MINUTES_TO_PAY,
      prepayTimeLimit: '16:00:00',
      arriveTime: '18:00',
    },
  }
}

export interface Written {
  number: string
  offer: Offer
  stay: Pick<ReservationRequest['bookOrderInfoRQ'], 'arr' | 'dep' | 'rmNum' | 'guests' | 'rsvMan' | 'mobile' | 'remark'>
  coupons?: MemberCoupon[]
}

export function writeOrder({ number, offer, stay, coupons = [] }: Written): RoomOrder {
  const { hotel, room, rate } = offer
  const { arr, dep, rmNum: rmnum, guests, rsvMan, mobile = '', remark } = stay
  const rateList = nightsOf(arr, dep).map((rsvDate) => ({ rsvDate, rmnum, realRate: nightPrice(offer, rsvDate) }))
  const prices = rateList.flatMap(({ realRate }) => Array<number>(rmnum).fill(realRate))
  const rateSum = sum(prices)
  const couponValue = yuan(roomDiscount(coupons, prices))
  const due = yuan((rateSum - couponValue) * 100)
  return {
    crsNo: number,
    orderNo: number,
    pmsNo: '',
    sta: bookingStates.READY,
    paySta: paymentStates.UNPAID,
    commentSta: '0',
    createDatetime: moment(),
    prepayHoldTimeMax: MINUTES_TO_PAY,
    arr,
    dep,
    arrStr: arr,
    depStr: dep,
    hotelCode: hotel.code,
    hotelGroupCode: hotel.hotelGroupCode,
    hotelDescript: hotel.name,
    hotelImg: roomPicture(hotel, room),
    productCode: `${hotel.code}-${room.rmtype}-${rate.code}`,
    rmtype: room.rmtype,
    roomDescript: room.name,
    rmnum,
    breakfastNum: rate.breakfasts,
    bedNum: room.sleeps,
    salesChannel: 'WECHAT',
    rsvMan,
    mobile,
    remark,
    guestList: guests.map(({ name }) => ({ name })),
    payType: 'RMB',
    payMethod: rate.payMethod,
    rateList,
    ordersMasterBases: [],
    rateSum,
    couponValue,
    couponList: coupons.map(({ couponCode, couponName }) => ({ couponCode, descript: couponName })),
    moneyDed: 0,
    rateSumAfterCoupon: due,
    payRate: due,
    cancelCondition: rate.cancelCondition,
    cancelPrehour: rate.cancelPrehour,
    cancelRules: rate.cancelRules,
  }
}

const orders = state<StoredRoom[]>('roomOrders', ordersOfBefore)

/** Books a stay and returns the order's number. Refuses if any part isn't available, and then takes nothing. */
export function bookRoom(request: ReservationRequest, visitor: Visitor): string {
  const { bookOrderInfoRQ: stay, productCode } = request
  const { isBookAble, message, rateSum } = checkStay(request)
  if (isBookAble) refuse(message ?? '')
  const guests = stay.guests.filter(({ name }) => name)
  if (!stay.rsvMan || !/^1\d{10}$/.test(stay.mobile ?? '')) refuse('请填写预订人姓名和手机号')
  if (guests.length < stay.rmNum) refuse('每间客房至少需要一位住客')
  if ((stay.remark ?? '').length > 50) refuse('备注过长')

  const offer = findOffer(productCode)
  const coupons = findCoupons(visitor.member?.memberId ?? '', stay.couponDetailCodes ?? '', Number(rateSum))
  const nights = nightsOf(stay.arr, stay.dep)
  const most = { NONE: 0, RESRV: 1, ROOM: stay.rmNum, ROOM_NIGHT: stay.rmNum * nights.length }[offer.rate.ticket]
  if (coupons.length > most) refuse(`该价格最多使用${most}张优惠券`)
  takeRooms(offer.hotel, offer.room, nights, stay.rmNum)
  useCoupons(coupons)

  const number = `MR${Date.now()}${orders.value.length}`
  const record = writeOrder({ number, offer, stay: { ...stay, guests }, coupons })
  // Free orders count as paid at once.
  if (!record.payRate) record.paySta = paymentStates.PAID
  orders.value.unshift({
    record,
    visitorId: visitor.id,
    couponNos: coupons.map(({ couponNo }) => couponNo),
    money: [],
  })
  return number
}

const isBooked = (sta: string) => sta === bookingStates.READY || sta === bookingStates.UNCONFIRMED
const isUnpaid = ({ record: { sta, paySta } }: StoredRoom) => paySta === paymentStates.UNPAID && isBooked(sta)

/** Closes an order. Its rooms are on sale again, and the visitor gets the coupons back. */
function close(order: StoredRoom): void {
  const { productCode, arr, dep, rmnum } = order.record
  const { hotel, room } = findOffer(productCode)
  takeRooms(hotel, room, nightsOf(arr, dep), -rmnum)
  returnCoupons(order.couponNos)
  order.record.sta = bookingStates.CANCELLED
}

const endOfPaying = ({ record }: StoredRoom) =>
  Date.parse(`${record.createDatetime.replace(' ', 'T')}+08:00`) + Number(record.prepayHoldTimeMax) * 60_000

/** Updates the order: its time to pay may have run out, or a refund may have gone through. */
function settle(order: StoredRoom): StoredRoom {
  // The vendor leaves it to the app to cancel in time, and cancels the order itself a little later.
  if (isUnpaid(order) && endOfPaying(order) + 60_000 < Date.now()) close(order)
  if (order.refundedAt && order.refundedAt <= Date.now() && order.record.paySta === paymentStates.REFUNDING) {
    close(order)
    order.record.paySta = paymentStates.REFUNDED
    delete order.record.orderStatus
  }
  return order
}

export const findRoomOrder = (number: string, visitor?: Visitor): StoredRoom =>
  settle(
    orders.value.find(({ record, visitorId }) => record.crsNo === number && (!visitor || visitor.id === visitorId)) ??
      refuse('订单不存在'),
  )

/** The share of the price that the hotel keeps if the stay is cancelled now. */
function feeOf({ record: { cancelCondition, cancelPrehour, cancelRules, arr } }: StoredRoom): number {
  const hours = (Date.now() - Date.parse(`${arr.slice(0, 10)}T12:00:00+08:00`)) / 3600_000
  if (cancelCondition === cancelConditions.IN_TIME) return hours > (cancelPrehour ?? 0) ? 1 : 0
  const step = cancelRules?.find(
    ({ preTime, preTimeEnd }) => (preTime === -1 || preTime <= hours) && (preTimeEnd === -1 || hours < preTimeEnd),
  )
  return (step?.refundRate ?? 0) / 100
}

/** Requests a refund. `resultCode` is "0" if it was accepted. */
export function refundRoom(order: StoredRoom): { resultCode: string; resultMsg: string } {
  const { paySta, sta } = order.record
  if (paySta !== paymentStates.PAID || !isBooked(sta)) return { resultCode: '1', resultMsg: '订单状态已变化，无法退款' }
  if (order.record.cancelCondition === cancelConditions.NEVER) return { resultCode: '1', resultMsg: '该订单不可取消' }
  const fee = feeOf(order)
  if (fee === 1) return { resultCode: '1', resultMsg: '该订单已过可取消时间，无法退款' }
  order.money.push(-yuan(Number(order.record.payRate) * 100 * (1 - fee)))
  Object.assign(order.record, { paySta: paymentStates.REFUNDING, orderStatus: mxOrderStates.REFUNDING })
  order.refundedAt = Date.now() + REVIEW_MS
  return { resultCode: '0', resultMsg: '提交成功' }
}

function checkUnpaid(order: StoredRoom): void {
  if (order.record.sta === bookingStates.CANCELLED) refuse('订单已取消，无法支付')
  if (!isUnpaid(order)) refuse('订单已支付，请勿重复支付')
}

function statusOf({ sta, paySta, commentSta }: RoomOrder): number {
  if (sta === bookingStates.CANCELLED)
    return paySta === paymentStates.REFUNDED ? mxOrderStates.REFUNDED : mxOrderStates.CANCELLED
  if (sta === bookingStates.DONE) return commentSta === '0' ? mxOrderStates.TO_REVIEW : mxOrderStates.DONE
  if (sta === bookingStates.IN_USE) return mxOrderStates.IN_USE
  if (sta === bookingStates.NO_SHOW) return mxOrderStates.EXPIRED
  if (paySta === paymentStates.UNPAID) return mxOrderStates.UNPAID
  return paySta === paymentStates.REFUNDING ? mxOrderStates.REFUNDING : mxOrderStates.READY
}

const summaryOf = ({ record }: StoredRoom): MxOrderSummary => ({
  channel: 'room',
  orderNo: record.crsNo,
  crsNo: record.crsNo,
  orderStatus: statusOf(record),
  paySta: record.paySta,
  title: `${record.hotelDescript} ${record.roomDescript}`,
  link: record.hotelImg ?? '',
  orderTimeStr: `${record.arr.slice(0, 10)} 至 ${record.dep.slice(0, 10)}`,
  price: record.payType === 'SCORE' ? `${record.pointSum}积分` : Number(record.payRate),
  hotelCode: record.hotelCode,
  hotelGroupCode: record.hotelGroupCode,
})

/** Room orders for the list of everything that the vendor sells. */
export const roomOrders = (visitor?: Visitor): VendorOrder[] =>
  orders.value
    .filter(({ visitorId }) => !visitor || visitorId === visitor.id)
    .map(settle)
    .map((order) => ({
      summary: summaryOf(order),
      amount: Number(order.record.payRate),
      checkUnpaid: () => checkUnpaid(order),
      pay() {
        checkUnpaid(order)
        order.money.push(Number(order.record.payRate))
        order.record.paySta = paymentStates.PAID
      },
      cancel() {
        if (!isUnpaid(order)) refuse('订单状态已变化，无法取消')
        close(order)
      },
      review() {
        if (order.record.sta !== bookingStates.DONE || order.record.commentSta !== '0') refuse('该订单不能评价')
        order.record.commentSta = '1'
      },
    }))
