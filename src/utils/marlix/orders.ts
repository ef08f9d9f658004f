import { useStore } from '@/store'
import { serverNow } from '../dates'
import { isAmount } from '../filters'
import { RequestFailure } from '../requests/http'
import { listOf, recordOf, textOf } from '../requests/oddAnswers'
import { Refusal } from '../requests/tellFailure'
import { config, mxGet, mxPost } from './client'
import { deliveryTypes, mxOrderStates } from './codes'
import { getStorage } from './storage'
import { isOrder, toPayable } from './vendorOrder'
import type { GroupState, PayableOrder, VendorOrderRecord, VendorOrderType } from './vendorOrder'

/** An order at the vendor, as in the list of orders. */
export interface MxOrderSummary {
  channel: VendorOrderType | 'travel'
  orderNo: string
  /** Rooms and packages may have only this number. */
  crsNo?: string | null
  /** The id of a shop order. */
  orderId?: string | null
  /** See `mxOrderStates`. */
  orderStatus: number | string
  deliveryType?: string | null
  /** See `paymentStates`. */
  paySta?: string | null
  payStatus?: string | null
  title: string
  /** The URL of a picture. */
  link: string
  orderTimeStr?: string | null
  /** In yuan. A text if the order also costs points. */
  price: number | string
  hotelCode: string
  hotelGroupCode: string
}

const statusTexts: Record<string, string> = {
  0: '交易关闭',
  1: '待付款',
  2: '已退款',
  3: '待使用',
  4: '退款中',
  5: '已取消',
  6: '已过期',
  7: '待评价',
  8: '待签约',
  9: '已完成',
  11: '使用中',
  100: '拼团中',
  200: '拼团失败',
}

/** The name of an order's status. Goods of the shop are sent, while everything else is used. */
export function statusFormat({
  channel,
  orderStatus,
  deliveryType,
}: Partial<Pick<MxOrderSummary, 'channel' | 'orderStatus' | 'deliveryType'>>): string {
  const state = Number(orderStatus)
  if (channel === 'shop' && state === mxOrderStates.READY && `${deliveryType}` === deliveryTypes.POST) return '待发货'
  if (channel === 'shop' && state === mxOrderStates.EXPIRED) return '待收货'
  return statusTexts[`${orderStatus}`] ?? ''
}

const channelTexts: Record<string, string> = {
  room: '酒店',
  shop: '商城',
  travel: '旅游',
  ticket: '门票',
  pack: '组合',
} satisfies Record<MxOrderSummary['channel'], string>

export const channelFormat = (channel: string): string => channelTexts[channel] ?? ''

/** What an order costs. If that includes points, the vendor has written it out. */
export const priceFormat = ({ price }: Pick<MxOrderSummary, 'price'>): string =>
  isAmount(price) ? `￥${price}` : textOf(price)

export interface MxOrdersQuery {
  /** All if empty. */
  channel: VendorOrderType | ''
  /** One status or several joined by ","; all if empty. */
  orderStatus?: string
  firstResult?: number
  pageSize?: number
}

export interface MxOrdersPage {
  orderList?: MxOrderSummary[] | null
  totalRows: number
}

/** Loads the member's orders at the vendor, the newest first. */
export async function fetchMxOrders(query: MxOrdersQuery): Promise<MxOrdersPage> {
  const { memberId, memberToken } = useStore().mxUserInfo
  const page = await mxGet<MxOrdersPage | null>('/api/orderAggregation/orderList.json', {
    orderStatus: '',
    firstResult: 0,
    pageSize: 20,
    ...query,
    memberid: memberId,
    memberToken,
  })
  // The response is empty for a member who has never ordered anything.
  return page ?? { totalRows: 0 }
}

/**
 * Loads the member's newest orders of a kind by `fetchOrder`. Leaves out those whose number or id `isKnown`, and those
 * that the vendor refuses to show.
 */
export async function fetchNewestMxOrders<T>(
  channel: VendorOrderType,
  isKnown: (orderNo: string) => boolean,
  fetchOrder: (summary: MxOrderSummary) => Promise<T>,
): Promise<T[]> {
  const { orderList } = await fetchMxOrders({ channel })
  const unknown = listOf(orderList).filter(
    ({ orderNo, crsNo, orderId }) => ![orderNo, crsNo, orderId].some((number) => number && isKnown(`${number}`)),
  )
  const orders = unknown.slice(0, 3).map((summary) =>
    fetchOrder(summary).catch((error) => {
      if (error instanceof RequestFailure) throw error
      return undefined
    }),
  )
  return (await Promise.all(orders)).filter((order) => order !== undefined)
}

/** Shop orders and rooms may be nested in another record. An order from a group buy comes with its group. */
type OrderResponse = VendorOrderRecord & {
  shopOrder?: VendorOrderRecord | null
  shopGroupList?: GroupState[] | null
  resultInfo?: { order?: VendorOrderRecord | null } | null
}

/** Loads the current state of an order of any kind, as far as paying and cancelling go. */
export async function fetchPayable(type: VendorOrderType, orderNo: string, hotelCode = ''): Promise<PayableOrder> {
  const { appid, componentAppid, equipment } = config
  const query = {
    orderNo,
    orderCode: orderNo,
    mxRsvNo: orderNo,
    id: orderNo,
    hotelCode: config.hotelCode,
    componentAppid,
    appid,
    equipment,
  }
  const response = await {
    room: () => mxGet<OrderResponse>('/api/hotel/product/showOrder', query),
    shop: () => mxGet<OrderResponse>('/api/shop/orderDetail', query),
    ticket: () => mxPost<OrderResponse>('/api/hotel/queryOrder.json', query),
    pack: () => mxGet<OrderResponse>('/api/snow/queryOrderDetail.json', query),
  }[type]()
  const record = recordOf(response?.shopOrder) ?? recordOf(response?.resultInfo?.order) ?? recordOf(response)
  // A response without an order would look like an order that can't be paid any more.
  if (!record || !isOrder(record)) throw new Refusal('没有找到该订单，请稍后再试')
  return toPayable(type, record, { orderNo, hotelCode }, serverNow(), response.shopGroupList)
}

/** Whether a paid package can be refunded, and what that costs. */
export interface PackCancelRule {
  /** "0": yes. */
  resultCode: string | number
  /** "T": the vendor keeps some of the money. */
  isDeduct?: string | null
  deductTip?: string | null
}

/**
 * Loads the vendor's notice about the money that it keeps, which the visitor has to accept before a package is
 * refunded. An empty string if it keeps none. This also rejects if the package has just been refunded, so check the
 * order first.
 */
export async function fetchPackFee(mxRsvNo: string, hotelGroupCode?: string | null): Promise<string> {
  const rule = await mxGet<PackCancelRule | null>('/api/hotel/cancel/cancelAblePack.json', {
    mxRsvNo,
    hotelGroupCode: hotelGroupCode || config.hotelGroupCode,
  })
  if (`${rule?.resultCode}` !== '0') throw new Refusal('该订单不可取消')
  return rule?.isDeduct === 'T' ? textOf(rule.deductTip) : ''
}

/** Cancels an order of any kind. Reload the order first: it may have been paid since. */
export function cancelOrder({
  type,
  record,
  number,
}: Pick<PayableOrder, 'type' | 'record' | 'number'>): Promise<unknown> {
  switch (type) {
    case 'shop':
      return mxPost('/api/shop/cancelOrder.json', {
        id: record.id,
        orderNo: record.orderNo,
        hotelGroupId: config.hotelGroupId,
        __paramsKey: 'queryParams',
      })
    case 'ticket':
      return mxGet('/api/hotel/cancelOrder.json', { mainOrderCode: number })
    case 'room':
    case 'pack':
      return mxPost('/api/hotel/product/cancelOrderNew.json', {
        cancelOrderInfoRQ: { mxRsvNo: number, forceCancel: true },
        srcHotelGroupCode: record.hotelGroupCode,
        hotelCode: record.hotelCode,
        memberToken: useStore().mxUserInfo.memberToken,
        operationType: 'Cancel',
        appid: config.appid,
        openid: getStorage('openid'),
      })
  }
}
