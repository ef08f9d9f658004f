import { costText } from '@/pages/shopPKG/marlix/facts'
import type { ShopOrder, ShopOrderResponse, ShopOrderLine } from '@/pages/shopPKG/marlix/records'
import { deliveryTypes, groupStates, mxOrderStates, paymentStates, shopOrderStates } from '@/utils/marlix/codes'
import type { MxOrderSummary } from '@/utils/marlix/orders'
import { markShopCoupon } from '../marlixCoupons'
import { changePoints } from '../members/cardPoints'
import { refuse, state, visitors, type Visitor } from '../server'
import type { VendorOrder } from '../vendorOrders/vendorOrder'
import { day, minutes, moment } from '../world'
import { prizeOf, takeBox, takeFlash } from './activities'
import { findGoods, take } from './catalogue'
import { groupOfOrder, updateMember } from './groups'
import { pastOrders } from './pastOrders'

/** The orders of the vendor's shop, whether placed here or by an exchange code. */

/** Everything that an order has taken, so that it can be returned. */
export interface Taken {
  goodsId: string
  skuId?: string
  count: number
  flash?: { slot: string; id: string }
  box?: string
  couponNo?: string | null
  /** The card that pays the points. */
  cardId?: string
}

export interface StoredShopOrder {
  record: ShopOrder
  visitorId: string
  taken?: Taken
  /** In ms. */
  paidAt?: number
  refundAskedAt?: number
  /** When the carrier has taken the goods. Missing for orders from before the sandbox started. */
  sentAt?: string
}

const MINUTES_TO_PAY = 30
/** How long it takes to pack goods, and to review a refund. */
const PACKING_MS = 90_000
const REVIEW_MS = 30_000

const orders = state<StoredShopOrder[]>('vendorShopOrders', pastOrders)

type Kept = 'id' | 'orderNo' | 'createDatetime' | 'listShopOrderItemVO' | 'listShopOrderItem'
type NewOrder = Omit<ShopOrder, Kept> & { listShopOrderItem: Omit<ShopOrderLine, 'id'>[] }

/** Adds an order to the visitor's, and returns its record. */
export function addShopOrder(visitor: Visitor, order: NewOrder, taken?: Taken): ShopOrder {
  const id = `${88_000 + orders.value.length}`
  const record: ShopOrder = {
    ...order,
    id,
    orderNo: `SC${Date.now()}${orders.value.length}`,
    createDatetime: minutes(0),
    payOvertime: MINUTES_TO_PAY,
    listShopOrderItemVO: order.listShopOrderItem.map((line, index) => ({ ...line, id: `${id}${index}` })),
  }
  orders.value.unshift({ record, visitorId: visitor.id, taken, paidAt: record.payTime ? Date.now() : undefined })
  return record
}

/* ---------- their states ---------- */

const isUnpaid = ({ record }: StoredShopOrder) => record.orderStatus === shopOrderStates.UNPAID
const endOfPaying = ({ record }: StoredShopOrder) =>
  Date.parse(`${record.createDatetime.replace(' ', 'T')}+08:00`) + Number(record.payOvertime) * 60_000

/** Takes an order's goods from the stock, or refuses. With a `turn` of -1 it returns them. */
export function takeAll({ goodsId, skuId, count, flash, box }: Taken, openId: string, turn: 1 | -1 = 1): void {
  if (flash) takeFlash(flash.slot, flash.id, turn * count)
  else if (box) takeBox(box, openId, turn * count)
  else take(goodsId, skuId, turn * count)
}

function giveBack({ record, taken, visitorId }: StoredShopOrder): void {
  updateMember(record.orderNo, record.orderStatus)
  if (!taken) return
  takeAll(taken, visitors.value.find(({ id }) => id === visitorId)!.openId, -1)
  markShopCoupon(taken.couponNo, 'I')
}

function close(order: StoredShopOrder, orderStatus: string): void {
  order.record.orderStatus = orderStatus
  giveBack(order)
}

/**
 * Updates the order: its time to pay may have run out, its group may be full, the goods may have been sent, or the money
 * returned.
 */
function settle(order: StoredShopOrder): StoredShopOrder {
  const { record } = order
  if (isUnpaid(order) && endOfPaying(order) < Date.now()) close(order, shopOrderStates.CLOSED)
  const isWaiting = groupOfOrder(record.orderNo)?.members.some((one) => one.state !== groupStates.FULL)
  if (record.orderStatus === shopOrderStates.PAID && order.paidAt && !isWaiting) {
    if (!hasCodes(record)) writeCodes(record)
    if (record.deliveryType === deliveryTypes.POST && order.paidAt + PACKING_MS < Date.now()) send(order)
  }
  if (
    record.orderStatus === shopOrderStates.REFUNDING &&
    order.refundAskedAt &&
    order.refundAskedAt + REVIEW_MS < Date.now()
  ) {
    const { actualPrice: refundPrice, totalCredit: refundCredit } = record
    Object.assign(record.refundList![0]!, { refundPrice, refundCredit, refundDatetime: moment() })
    movePoints(order, 1)
    voidCodes(record)
    close(order, shopOrderStates.REFUNDED)
  }
  return order
}

export function send(order: StoredShopOrder): void {
  const { record } = order
  const parcel = { deliveryCode: 'shunfeng', deliveryCompanyName: '顺丰速运', deliveryNo: `SF1400${record.id}77` }
  Object.assign(record, { orderStatus: shopOrderStates.SENT, ...parcel })
  order.sentAt = moment()
}

/** When the carrier has taken the parcel with this number. */
export const sentAtOf = (deliveryNo: string): string | undefined =>
  orders.value.find(({ record }) => record.deliveryNo === deliveryNo)?.sentAt

const hasCodes = ({ codeList, listShopOrderItemVO }: ShopOrder) =>
  Boolean(codeList?.length || listShopOrderItemVO?.[0]?.counponList?.length)

/** Adds the codes or coupons by which the goods are collected or used. */
export function writeCodes(record: ShopOrder): void {
  const numbers = (count: number) => Array.from({ length: count }, (_, turn) => `${record.id}${4107 + turn * 311}`)
  const line = record.listShopOrderItemVO![0]!
  const count = Number(line.actualNumber)
  const until = `${day(90)} 23:59:59`
  if (record.deliveryType === deliveryTypes.PICKUP || record.goodsType === 'tour') {
    const dates = { codeStartTime: moment(), codeEndTime: until, goodsName: line.goodsName }
    record.codeList = numbers(record.deliveryType === deliveryTypes.PICKUP ? 1 : count).map((code) => ({
      code,
      status: '2',
      ...dates,
    }))
  } else if (record.goodsType === 'coupon') {
    line.counponList = numbers(count).map((couponNo) => ({
      couponNo,
      couponSta: 'I',
      couponName: line.goodsName,
      couponStarttime: moment(),
      couponEndtime: until,
      discountType: 'FWQ',
      usedTimes: 0,
      setTimes: 1,
      isExternal: 'F',
      promotionRule: '<p>到店向服务员出示，每张限用一次。</p>',
    }))
  }
}

/** The codes and coupons that a refunded order has left can't be used any more. */
function voidCodes({ codeList, listShopOrderItemVO }: ShopOrder): void {
  for (const code of codeList ?? []) if (code.status === '2') code.status = '5'
  for (const coupon of listShopOrderItemVO?.[0]?.counponList ?? []) if (coupon.couponSta === 'I') coupon.couponSta = 'X'
}

/** Takes an order's points from the card that pays them. With a `turn` of 1 it returns them. */
function movePoints({ record, visitorId, taken }: StoredShopOrder, turn: 1 | -1): void {
  const { member } = visitors.value.find(({ id }) => id === visitorId)!
  changePoints(member, {
    by: turn * Number(record.totalCredit ?? 0),
    cardId: taken?.cardId,
    orderNo: record.orderNo,
  })
}

export function markPaid(order: StoredShopOrder): void {
  const { record } = order
  movePoints(order, -1)
  Object.assign(record, { orderStatus: shopOrderStates.PAID, payTime: moment() })
  order.paidAt = Date.now()
  updateMember(record.orderNo, shopOrderStates.PAID)
  settle(order)
}

function checkUnpaid(order: StoredShopOrder): void {
  if (settle(order).record.payTime) refuse('订单已支付，请勿重复支付')
  if (!isUnpaid(order)) refuse('订单已取消，无法支付')
  // The member may have spent the points on another order since.
  if (Number(order.record.totalCredit ?? 0) > pointsLeft(order)) refuse('积分余额不足')
}

/** The points on the card that pays the order. */
function pointsLeft({ visitorId, taken }: StoredShopOrder): number {
  const { member } = visitors.value.find(({ id }) => id === visitorId)!
  const cardId = taken?.cardId ?? member?.cardId
  return member?.cardListDto.find((card) => card.cardId === cardId)?.pointBalance ?? 0
}

/* ---------- what visitors do with them ---------- */

export const findShopOrder = (id: string, visitor?: Visitor): StoredShopOrder =>
  settle(
    orders.value.find(
      ({ record, visitorId }) => [record.id, record.orderNo].includes(id) && (!visitor || visitorId === visitor.id),
    ) ?? refuse('订单不存在'),
  )

export function answerOf({ record }: StoredShopOrder): ShopOrderResponse {
  const names = record.listShopOrderItem?.map(({ goodsId, goodsName }) => ({ goodsId, goodsName }))
  const now = { ...record, listShopOrderItem: names, serverTime: moment() }
  const group = groupOfOrder(record.orderNo)
  if (!group) return now
  return {
    shopOrder: { ...now, groupNumberTotal: group.total },
    groupGoods: group.goods,
    shopGroupList: group.members,
  }
}

export function cancelShopOrder(order: StoredShopOrder): void {
  if (!isUnpaid(order)) refuse('订单状态已变化，无法取消')
  close(order, shopOrderStates.CANCELLED)
}

export function confirmReceipt({ record }: StoredShopOrder): void {
  if (record.orderStatus !== shopOrderStates.SENT) refuse('订单状态已变化，无法确认收货')
  record.orderStatus = shopOrderStates.TO_REVIEW
}

export function openBox({ record, taken }: StoredShopOrder): void {
  if (record.original !== 'blindBox' || !record.payTime) refuse('该订单不能开盒')
  if (record.notifyFlag === 'Y') refuse('盲盒已经开过了')
  record.listShopOrderItemVO![0]!.boxGoodsName = prizeOf(taken!.box!, record.id).name
  record.notifyFlag = 'Y'
}

interface Application {
  refundChoose: string
  refundReason: string
  refundPicture: string
}

export function askForRefund(order: StoredShopOrder, { refundChoose, refundReason, refundPicture }: Application): void {
  const { record } = order
  const isOpen = record.orderStatus === shopOrderStates.PAID || record.orderStatus === shopOrderStates.SENT
  if (record.refund !== 'T') refuse('该商品不支持退款')
  if (!isOpen) refuse('订单状态已变化，无法申请退款')
  if (groupOfOrder(record.orderNo)?.members.some((one) => one.state === groupStates.OPEN))
    refuse('拼团中的订单不能退款')
  record.refundList = [
    {
      refundChoose,
      refundReason,
      refundPicture,
      refundPrice: record.actualPrice,
      refundCredit: record.totalCredit,
      applyRefundDatetime: moment(),
      goodsInfo: record.listShopOrderItemVO![0]!.goodsName,
      confirmReceiveStatus: null,
      confirmReceiveRefund: record.orderStatus === shopOrderStates.SENT ? '3' : '2',
    },
    ...(record.refundList ?? []),
  ]
  record.orderStatus = shopOrderStates.REFUNDING
  order.refundAskedAt = Date.now()
  // Returns the points to the card even if the order isn't requested again.
  setTimeout(() => shopOrders(), REVIEW_MS + 1)
}

/** The goods of an order's line. For a blind box, the goods that were in it. */
export function goodsOfLine(lineId: string, visitor: Visitor) {
  const order = orders.value.find(
    ({ record, visitorId }) =>
      visitorId === visitor.id && record.listShopOrderItemVO?.some(({ id }) => id === `${lineId}`),
  )
  if (!order) return refuse('订单不存在')
  const { record, taken } = order
  return taken?.box ? prizeOf(taken.box, record.id) : findGoods(record.listShopOrderItemVO![0]!.goodsId)
}

/* ---------- for the list of everything that the vendor sells ---------- */

/** The list and the shop have different codes for the same state. */
function statusOf({ orderNo, orderStatus }: ShopOrder): number | string {
  const group = orderStatus === shopOrderStates.PAID && groupOfOrder(orderNo)?.members[0]?.state
  if (group === groupStates.OPEN) return mxOrderStates.GROUP_OPEN
  if (group === groupStates.FAILED) return mxOrderStates.GROUP_FAILED
  if (orderStatus === shopOrderStates.CANCELLED) return `${mxOrderStates.CANCELLED}`
  return orderStatus === shopOrderStates.REFUNDED ? `${mxOrderStates.REFUNDED}` : orderStatus
}

function summaryOf({ record }: StoredShopOrder): MxOrderSummary {
  const { id, orderNo, deliveryType, listShopOrderItemVO } = record
  const cost = { price: record.actualPrice, credit: record.totalCredit }
  const line = listShopOrderItemVO?.[0]
  return {
    channel: 'shop',
    orderNo,
    orderId: id,
    deliveryType,
    payStatus: record.payTime ? paymentStates.PAID : paymentStates.UNPAID,
    orderStatus: statusOf(record),
    title: line?.goodsName ?? '',
    link: line?.goodsLogo ?? '',
    orderTimeStr: `下单时间 ${record.createDatetime}`,
    price: Number(cost.credit) ? costText(cost) : Number(cost.price),
    hotelCode: record.hotelCode ?? '',
    hotelGroupCode: 'VELMORA',
  }
}

export const shopOrders = (visitor?: Visitor): VendorOrder[] =>
  orders.value
    .filter(({ visitorId }) => !visitor || visitorId === visitor.id)
    .map(settle)
    .map((order) => ({
      summary: summaryOf(order),
      amount: Number(order.record.actualPrice),
      checkUnpaid: () => checkUnpaid(order),
      pay() {
        checkUnpaid(order)
        markPaid(order)
      },
      cancel: () => cancelShopOrder(order),
      review() {
        if (order.record.orderStatus !== shopOrderStates.TO_REVIEW) refuse('该订单不能评价')
        order.record.orderStatus = shopOrderStates.DONE
      },
    }))
