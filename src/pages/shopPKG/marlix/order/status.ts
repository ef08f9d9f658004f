import { destinationDate, destinationTime } from '@/utils/dates'
import { fixZero } from '@/utils/filters'
import { deliveryTypes, groupStates, shopOrderStates } from '@/utils/marlix/codes'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { clockText } from '@/utils/orders/useTimeToPay'
import { hasGroupFailed, isGroupBuy } from '@/utils/marlix/vendorOrder'
import { splitTime } from '../clock'
import type { GoodsCoupon, GroupEntry, GroupGoods, ShopOrder, ShopOrderCode } from '../records'
import { readGroupPrices } from '../choice'
import { isLeader, unitOf } from '../lump/groups'

/** The status of an order of the vendor's shop, and the actions that it allows. */

export type Theme = 'share' | 'grey' | 'blue' | 'green' | 'yellow'

export interface Banner {
  name: string
  tip?: string
  theme?: Theme
  /** Opens the parcel's page. */
  toParcel?: boolean
}

/* ---------- codes and coupons ---------- */

export const codeStates: Record<string, string> = {
  1: '初始',
  2: '待使用',
  3: '已使用',
  4: '已过期',
  5: '已失效',
  6: '转赠中',
  8: '转赠成功',
  9: '申请退款',
}
export const isUsable = ({ status }: ShopOrderCode): boolean => `${status}` === '2'
/** Whether the order is paid, and not yet received, used or refunded. */
export const isPaid = ({ orderStatus }: ShopOrder): boolean =>
  `${orderStatus}` === shopOrderStates.PAID || `${orderStatus}` === shopOrderStates.SENT
export const hasCoupons = ({ goodsType }: ShopOrder): boolean => ['coupon', 'pack', 'ticket'].includes(goodsType)
export const couponsOf = (order: ShopOrder): GoodsCoupon[] =>
  hasCoupons(order) ? listOf(listOf(order.listShopOrderItemVO)[0]?.counponList) : []

/** The date of a time in the vendor's format. Other texts stay as they are. */
export function dateOf(time: unknown): string {
  const ms = destinationTime(textOf(time))
  return Number.isNaN(ms) ? textOf(time) : destinationDate(ms)
}

const between = (start: unknown, end: unknown) => `请在${dateOf(start)} ~ ${dateOf(end)}之间使用`

function couponTime(order: ShopOrder): string | undefined {
  const coupon = couponsOf(order).find(({ couponSta }) => couponSta === 'I')
  return coupon && between(coupon.couponStarttime, coupon.couponEndtime)
}

function codeTime({ codeList }: ShopOrder): string | undefined {
  const code = listOf(codeList).find(isUsable)
  return code && between(code.codeStartTime, code.codeEndTime)
}

/* ---------- groups ---------- */

export interface GroupOrderStatus extends Banner {
  /** "1" the group is open, "200" it has failed, "3" to be sent or used, "6" to be received. */
  groupStatus: '1' | '200' | '3' | '6'
  /** The time left to fill an open group, in ms. */
  left?: number
}

/** The next step of a paid order. `now` is the vendor's time in ms, `entries` are the members of the order's group. */
export function groupOrderStatus(
  order: ShopOrder,
  entries: readonly GroupEntry[],
  now: number,
): GroupOrderStatus | undefined {
  if (`${order.orderStatus}` !== shopOrderStates.PAID) return undefined
  const byPost = order.deliveryType === deliveryTypes.POST
  const toBeSent = { groupStatus: '3', name: '待发货', tip: '请耐心等待，快递不日将到' } as const
  const toBeUsed = { groupStatus: '3', name: '待使用', theme: 'green' } as const
  if (!isGroupBuy(order)) {
    if (byPost) return { ...toBeSent, theme: 'yellow' }
    if (order.deliveryType === deliveryTypes.OTHER)
      return { groupStatus: '6', name: '待收货', tip: '请耐心等待', theme: 'blue' }
    return { ...toBeUsed, tip: couponTime(order) ?? codeTime(order) }
  }
  const [first] = entries
  if (hasGroupFailed(first, now)) return { groupStatus: '200', name: '拼团失败', theme: 'grey' }
  const left = destinationTime(textOf(first?.groupEndTime)) - now
  switch (`${first?.state}`) {
    case groupStates.OPEN:
      if (Number.isNaN(left)) return undefined
      return { groupStatus: '1', name: '待分享', tip: '可邀请好友参与拼单', theme: 'share', left }
    case groupStates.FULL:
      return byPost ? { ...toBeSent, theme: 'blue' } : { ...toBeUsed, tip: '请在有效期内完成使用' }
    default:
      return undefined
  }
}

/** The people or portions that the order's group still lacks: "2人". */
export function lackingText(
  { groupNumberTotal }: ShopOrder,
  goods: GroupGoods,
  entries: readonly GroupEntry[],
): string {
  const { priceType, list } = readGroupPrices(goods.groupExtra)
  // Either all groups have the same size, or each has the size that its leader has chosen.
  const ofGroup = `${priceType}` === '1' ? listOf(list)[0] : entries.find(isLeader)
  const size = ofGroup?.groupNumber ?? goods.groupNumber
  const lacking = Math.max(0, Number(size ?? 0) - Number(groupNumberTotal ?? 0))
  return `${lacking}${unitOf(goods)}`
}

/** The time left as hours, minutes and seconds. Days are counted as hours. */
export function hoursLeft(ms: number): string {
  const { days, clock } = splitTime(ms)
  return [fixZero(days * 24 + Number(clock[0])), clock[1], clock[2]].join(':')
}

/* ---------- banners ---------- */

/** When the time to pay ends, in ms. NaN if there is no limit. */
export const payDeadline = ({ orderStatus, createDatetime, payOvertime }: ShopOrder): number =>
  `${orderStatus}` === shopOrderStates.UNPAID && payOvertime
    ? destinationTime(textOf(createDatetime)) + Number(payOvertime) * 60_000
    : NaN

function stateBanner(order: ShopOrder, now: number): Banner | undefined {
  switch (`${order.orderStatus}`) {
    case shopOrderStates.CLOSED:
      return { name: '交易关闭', theme: 'grey' }
    case shopOrderStates.UNPAID: {
      const left = payDeadline(order) - now
      const tip = left > 0 ? `请在 ${clockText(left)} 内完成支付，超时将自动取消` : ''
      return { name: '待支付', tip, theme: 'yellow' }
    }
    case shopOrderStates.CANCELLED:
      return { name: '已取消', theme: 'grey' }
    case shopOrderStates.REFUNDING:
      return { name: '退款进度：退款处理中', tip: `订单编号：${order.orderNo}`, theme: 'yellow' }
    case shopOrderStates.REFUNDED:
      return { name: '已退款', theme: 'grey' }
    case shopOrderStates.TO_REVIEW:
      return { name: '待评价', theme: 'green' }
    case shopOrderStates.DONE:
      return { name: '交易完成', theme: 'green' }
    default:
      return undefined
  }
}

function useBanner(order: ShopOrder, group: GroupOrderStatus | undefined): Banner | undefined {
  const hasComeWithoutParcel =
    `${order.orderStatus}` === shopOrderStates.SENT && order.deliveryType !== deliveryTypes.POST
  if (order.original !== 'blindBox' && !hasComeWithoutParcel) return group
  const tip = couponTime(order)
  return tip ? { name: '待使用', tip, theme: 'green' } : undefined
}

/** The banner about the parcel. */
function parcelBanner(order: ShopOrder, entries: readonly GroupEntry[]): Banner | undefined {
  const { deliveryType, goodsType, deliveryNo, deliveryCompanyName, orderStatus } = order
  if (deliveryType !== deliveryTypes.POST || goodsType !== 'entity') return undefined
  if (deliveryNo) {
    const name = Number(orderStatus) < 5 ? '已发货' : '物流信息'
    return { name, tip: `${deliveryCompanyName ?? ''} ${deliveryNo}`, theme: 'blue', toParcel: true }
  }
  const isAwaited = isPaid(order) && !entries.length
  return isAwaited ? { name: '待发货', tip: '请耐心等待', theme: 'yellow' } : undefined
}

/** The banners at the top of the order's page, the most important first. */
export function bannersOf(order: ShopOrder, entries: readonly GroupEntry[], now: number): Banner[] {
  const pickupTime = order.deliveryType === deliveryTypes.PICKUP ? codeTime(order) : undefined
  const banners = [
    stateBanner(order, now),
    useBanner(order, groupOrderStatus(order, entries, now)),
    pickupTime ? { name: '待使用', tip: pickupTime, theme: 'green' as const } : undefined,
    parcelBanner(order, entries),
  ].filter((banner) => banner !== undefined)
  return banners.filter(
    ({ name, tip }, index) => index === banners.findIndex((one) => one.name === name && one.tip === tip),
  )
}

/* ---------- actions ---------- */

export const actionNames = {
  records: '退款记录',
  cancel: '取消订单',
  refund: '申请退款',
  review: '去评价',
  receive: '确认收货',
  pay: '支付',
  open: '开盒',
}
export type ShopOrderAction = keyof typeof actionNames

/** The actions in the order shown. An order can't be refunded while its group waits for members. */
export function actionsOf(order: ShopOrder, isGroupWaiting: boolean): ShopOrderAction[] {
  const status = `${order.orderStatus}`
  const isBrought = order.deliveryType === deliveryTypes.POST || order.deliveryType === deliveryTypes.OTHER
  const offered: Record<ShopOrderAction, boolean> = {
    records: listOf(order.refundList).length > 0,
    cancel: status === shopOrderStates.UNPAID,
    refund: isPaid(order) && order.refund === 'T' && Number(order.actualPrice) > 0 && !isGroupWaiting,
    review: status === shopOrderStates.TO_REVIEW,
    receive: status === shopOrderStates.SENT && isBrought,
    pay: status === shopOrderStates.UNPAID,
    open: isPaid(order) && order.original === 'blindBox' && order.notifyFlag !== 'Y',
  }
  return (Object.keys(actionNames) as ShopOrderAction[]).filter((action) => offered[action])
}

/** Splits a code into groups of three, to be read out. */
export const inGroups = (code: unknown): string => textOf(code).replace(/(.{3})(?=.)/g, '$1 ')
