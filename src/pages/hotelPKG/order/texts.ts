import type { Fact } from '@/components/layout/facts'
import { addDays, weekdayName } from '@/utils/dates'
import { fmtPhone } from '@/utils/filters'
import { bookingStates, mxOrderStates, paymentStates } from '@/utils/marlix/codes'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { yuanText } from '../booking/price'
import type { RoomExtra, RoomOrder } from '../records'

/** Texts and states of a room order. Money is in yuan, or in points if the order was paid with them. */

/** The state of the order, a value of `mxOrderStates`. `undefined` if the vendor's codes match none of them. */
export function statusOf({ sta, paySta, commentSta, orderStatus }: RoomOrder): number | undefined {
  const { UNCONFIRMED, READY, IN_USE, DONE, CANCELLED } = bookingStates
  const { UNPAID, PAID, REFUNDED, ROOM_REFUNDED } = paymentStates
  const pay = `${paySta}`
  if ((sta === UNCONFIRMED || sta === READY) && pay === UNPAID) return mxOrderStates.UNPAID
  if ((sta === UNCONFIRMED || sta === READY) && pay === PAID) return mxOrderStates.READY
  if (sta === CANCELLED)
    return pay === REFUNDED || pay === ROOM_REFUNDED ? mxOrderStates.REFUNDED : mxOrderStates.CANCELLED
  if (sta === DONE) return `${commentSta}` === '0' ? mxOrderStates.TO_REVIEW : mxOrderStates.DONE
  if (sta === IN_USE) return mxOrderStates.IN_USE
  return orderStatus ? Number(orderStatus) : undefined
}

export const subTitles: Partial<Record<number, string>> = {
  [mxOrderStates.UNPAID]: '请尽快支付，订单超时未支付将自动失效',
  [mxOrderStates.REFUNDED]: '退款成功，款项已原路返回您的付款账户。',
  [mxOrderStates.READY]: '该订单已预订成功，请按时入住，祝您入住愉快',
  [mxOrderStates.CANCELLED]: '该订单已取消，如需入住，请重新预订',
  [mxOrderStates.DONE]: '感谢入住，期待您的下次光临。',
}

const dayOf = (moment: string | null | undefined) => textOf(moment).slice(0, 10)
const monthDay = (date: string) => `${date.slice(5, 7)}月${date.slice(8, 10)}日`

/** "05月01日 周五 18:00" */
export function formatADStr(moment: string | null | undefined): string {
  const date = dayOf(moment)
  return date && `${monthDay(date)} ${weekdayName(date)} ${textOf(moment).slice(11, 16)}`
}

/** The breakfasts of a stay, day by day. */
export function mealsOf({ sta, breakfastNum, arr, dep }: RoomOrder): Fact[] {
  if (sta === bookingStates.CANCELLED || !Number(breakfastNum) || !dayOf(arr) || !dayOf(dep)) return []
  const meals: Fact[] = [{ name: monthDay(dayOf(arr)), value: '无餐食' }]
  for (let date = addDays(dayOf(arr), 1); date <= dayOf(dep); date = addDays(date, 1)) {
    meals.push({ name: monthDay(date), value: `${breakfastNum}份早餐/间` })
  }
  return meals
}

export function extrasLine({ breakfastNum, bedNum }: RoomOrder, extra: RoomExtra | null | undefined): string {
  const breakfast = { 1: '单早', 2: '双早' }[Number(breakfastNum)]
  const { bedType, window, smoke, landscape } = extra ?? {}
  return [breakfast, bedType, window, smoke, Number(bedNum) > 0 && `${bedNum}人入住`, landscape]
    .filter(Boolean)
    .join(' | ')
}

/** "满减券*2、早餐券*1" */
export function couponText({ couponList }: RoomOrder): string {
  const counts = new Map<string, { descript: string; count: number }>()
  for (const [index, { couponCode, descript }] of listOf(couponList).entries()) {
    const key = couponCode || `${index}`
    const known = counts.get(key)
    if (known) known.count++
    else counts.set(key, { descript, count: 1 })
  }
  return [...counts.values()].map(({ descript, count }) => `${descript}*${count}`).join('、')
}

export const isInPoints = ({ payType }: RoomOrder): boolean => payType === 'SCORE'

export function totalText(order: RoomOrder): string {
  const { pointSum, moneyDed, rateSumAfterCoupon } = order
  if (isInPoints(order)) return `${pointSum ?? ''}`
  return `¥${Number(moneyDed) ? (Number(rateSumAfterCoupon) - Number(moneyDed)).toFixed(2) : yuanText(rateSumAfterCoupon)}`
}

/** All charges, by day. */
export const priceRows = ({ rateList, ordersMasterBases }: RoomOrder) => [
  ...listOf(rateList).map(({ rsvDate, rmnum, realRate }) => ({ day: rsvDate, rmnum, price: realRate })),
  ...listOf(ordersMasterBases).map(({ payDatetime, rmnum, pay }) => ({ day: payDatetime, rmnum, price: pay })),
]

/** The guest's remark, without the semicolon that the vendor may put before it. */
export const remarkOf = ({ remark }: RoomOrder): string => textOf(remark).replace(/^;/, '')

const slashed = (moment: string) => dayOf(moment).replaceAll('-', '/')

export function stayFacts(order: RoomOrder): Fact[] {
  const nights = listOf(order.rateList).length
  const guests = listOf(order.guestList).map(({ name }) => name)
  return [
    { name: '入住酒店', value: order.hotelDescript },
    { name: '入住日期', value: `${slashed(order.arr)}-${slashed(order.dep)}${nights ? ` ${nights}晚` : ''}` },
    { name: '入住房型', value: order.roomDescript },
    { name: '房间数', value: order.rmnum && `${order.rmnum}间` },
    { name: '预订客人', value: order.rsvMan },
    { name: '入住客人', value: guests.join() },
    { name: '手机号', value: fmtPhone(order.mobile) },
    { name: '备注', value: remarkOf(order) },
  ]
}

export const bookingFacts = (order: RoomOrder): Fact[][] => [
  listOf(order.guestList).map(({ name }, index) => ({ name: index ? `入住人${index + 1}` : '入住人', value: name })),
  [
    { name: '联系手机', value: order.mobile },
    { name: '下单时间', value: order.createDatetime },
  ],
]
