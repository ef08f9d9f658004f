import type { Fact } from '@/components/layout/facts'
import { bookingStates, paymentStates } from '@/utils/marlix/codes'
import { textOf, listOf } from '@/utils/requests/oddAnswers'
import { round } from '@/utils/filters'
import { isFree, isPaidInShop, isRefundRequested } from '@/utils/marlix/vendorOrder'
import { idCodeName } from '../../documents'
import type { PackOrder } from '../types'

/** Texts and states of a package order. */

const { UNCONFIRMED, READY, DONE, CANCELLED, FAILED, NO_SHOW } = bookingStates
const { UNPAID, UNBOOKED, PAID, REFUNDED } = paymentStates

const staMap: Record<string, string> = {
  W: '待确认',
  R: '待使用',
  I: '已使用',
  S: '应到未到',
  N: '已完结',
  X: '已取消',
  O: '已完结',
  F: '下单失败',
}

const isGone = (sta?: string | null) => sta === CANCELLED || sta === FAILED
const isUnpaid = (paySta: unknown) => `${paySta}` === UNPAID || `${paySta}` === UNBOOKED

/** Whether the package costs nothing, perhaps thanks to a coupon. Then its order is cancelled instead of refunded. */
export const isFreePack = ({ order, resrvBase }: PackOrder): boolean =>
  isFree({ rateSum: resrvBase.rateSum, payRate: order.payRate })

/** Whether nothing is left to pay for a package that the vendor may call unpaid. */
const isSettled = (pack: PackOrder) =>
  (isFreePack(pack) || isPaidInShop(pack.order)) && ![pack.order, pack.resrvBase].some(isRefundRequested)

/** The payment state that the page shows: a package for which nothing is left to pay counts as paid. */
export const payStaOf = (pack: PackOrder): string =>
  isSettled(pack) && !isGone(pack.resrvBase.sta) ? PAID : `${pack.resrvBase.paySta}`

const isOpen = ({ resrvBase }: PackOrder) => resrvBase.sta === READY

export const isToPay = (pack: PackOrder): boolean => payStaOf(pack) === UNPAID && isOpen(pack)

export const canRefund = (pack: PackOrder): boolean =>
  payStaOf(pack) === PAID && (isOpen(pack) || pack.resrvBase.sta === UNCONFIRMED)

/** Whether the package is finished, for which the vendor has two codes. Its QR code no longer works. */
export const isOver = ({ resrvBase }: PackOrder): boolean => resrvBase.sta === DONE || resrvBase.sta === NO_SHOW

/** The title for the order's code, or `undefined` if there is no code to show. */
export function codeName(pack: PackOrder): string | undefined {
  const { qrCodeShowType, order, resrvBase } = pack
  const isPaid = isSettled(pack) || !(isUnpaid(order.paySta) || `${order.paySta}` === REFUNDED)
  if (!qrCodeShowType || qrCodeShowType === 'NONE' || !isPaid || isGone(order.sta) || isGone(resrvBase.sta))
    return undefined
  return qrCodeShowType === 'QPM' ? '取票二维码' : '核销二维码'
}

export function orderStateText(pack: PackOrder): string {
  const paySta = payStaOf(pack)
  if (paySta === REFUNDED) return '已退款'
  if (isUnpaid(paySta) && isOpen(pack)) return '待付款'
  return staMap[pack.resrvBase.sta ?? ''] ?? ''
}

export const payStateText = (pack: PackOrder): string =>
  ({ 0: '未支付', 1: '未支付', 2: '已支付', 4: '退款中', 5: '已退款' })[payStaOf(pack)] ?? ''

/** What is paid in addition to a code from the vendor's shop, in yuan. */
export function supplementFee({ order: { payRate, shopCodeValue } }: PackOrder): number {
  return shopCodeValue ? Math.max(0, round(Number(payRate ?? 0) - Number(shopCodeValue), 2)) : 0
}

export const priceText = (pack: PackOrder): string => {
  const more = supplementFee(pack)
  return `￥${pack.resrvBase.rateSum ?? 0}${more ? `(补差${more})` : ''}`
}

export const handleCoupon = ({ couponList }: PackOrder): string =>
  listOf(couponList)
    .map(({ descript }) => textOf(descript))
    .filter(Boolean)
    .join(', ')

/* ---------- people and contents, as groups of facts ---------- */

export const guestFacts = ({ guestList }: PackOrder): Fact[][] =>
  listOf(guestList).map(({ name, mobile, idCode, idNo }) => [
    { name: '购买人', value: name },
    { name: '联系方式', value: mobile },
    { name: '证件类型', value: idCodeName(idCode) },
    { name: '身份证号', value: idNo },
  ])

export function stayFacts({ resrvBasePms }: PackOrder): Fact[] | undefined {
  const { hotelInfo, arrStr, depStr, rmtypeDesc, rmnum } = resrvBasePms ?? {}
  if (!hotelInfo) return undefined
  const [arrival, departure] = [textOf(arrStr), textOf(depStr)]
  const nights = (Date.parse(departure.slice(0, 10)) - Date.parse(arrival.slice(0, 10))) / 86_400_000
  const leaving = nights > 1 ? departure.slice(0, 16) : `次日${departure.slice(11, 16)}`
  return [
    { name: '酒店信息', value: hotelInfo.hotelDesc },
    { name: '入住日期', value: arrival && `${arrival.slice(0, 10)}至${departure.slice(0, 10)}` },
    { name: '房型信息', value: rmtypeDesc && `${rmtypeDesc} ${rmnum ?? 1}间` },
    { name: '入住规则', value: arrival && `${arrival.slice(11, 16)}后入住，${leaving}前退房` },
  ]
}

export const ticketFacts = ({ rsvTicketList }: PackOrder): Fact[][] =>
  listOf(rsvTicketList).map(({ productDesc, startDate, endDate, ticketNum }) => [
    { name: '门票名称', value: productDesc },
    { name: '游玩日期', value: endDate && endDate !== startDate ? `${startDate}至${endDate}` : startDate },
    { name: '门票数量', value: `${ticketNum ?? 0}张` },
  ])

export const mealFacts = ({ mxRsvPosList }: PackOrder): Fact[][] =>
  listOf(mxRsvPosList).map(({ productDesc, num, pcDesc }) => [
    { name: '餐饮名称', value: productDesc },
    { name: '数量', value: num },
    { name: '营业点', value: pcDesc },
  ])
