import type { WriteOffCode } from '@/components/codes/writeOffCodes'
import { markExpected } from '@/kit/errors'
import { settings } from '@/settings'
import { $decrypt } from '@/utils/globalMethods/crypto'
import { $http } from '@/utils/requests/http'
import type { Page, RequestOptions } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { BusinessType, Flag } from './products'

/**
 * The visitor's orders at the operator's shop. A checkout creates one order for each product. These orders share a
 * parent, and are paid and cancelled together. Money in fen; times as "YYYY-MM-DD HH:mm:ss".
 */

/** The order's copy of its product, as it was sold. */
export interface SoldProduct {
  productCoverUrl?: string
  /** The last day on which it can be refunded. */
  returnableEndTime?: string | null
  hotelRoomType?: string | null
  hotelLabel?: string | null
  /** The time slot of a ticket, "HH:mm" or longer. */
  periodStartTime?: string | null
  periodEndTime?: string | null
  validityStartTime?: string | null
  validityEndTime?: string | null
  costDescription?: string | null
}

/** The order of one product in a checkout. */
export interface PlatformOrder {
  orderId: string
  parentId: string
  /** `id` is for the calls that affect all orders of the checkout, `payParentNo` for the cashier. */
  orderParent?: { id: string; payParentNo?: string | null } | null
  /** See `orderStates`. */
  status: number
  orderStatusName?: string | null
  businessTypeId: BusinessType
  /** 1: it has to be paid within 3 minutes, otherwise within 29. */
  createType?: number | null
  orderTime: string
  /** See `NOT_REFUNDABLE`. */
  payStatus?: number | null
  payStatusName?: string | null
  payNo?: string | null
  payMethodName?: string | null
  payTime?: string | null
  /** The messaging platform handles the delivery, once there is a `payNo`. */
  openDelivery?: boolean | null
  completeTime?: string | null

  productId: string
  productName?: string
  /** The values of its specification, joined by "/". */
  skuName?: string | null
  specType?: number | null
  /** The number of pieces, or of rooms in a hotel. */
  quantity: number
  /** The number of nights. */
  hotelSpecification?: number | null
  orderProductAttribute?: SoldProduct | null

  /** Before the discount. */
  currentPrice: number
  discountPrice?: number | null
  paidPrice: number
  /** The amount that is charged, and refunded. */
  callPayPrice?: number | null

  /** "YYYY-MM-DD", perhaps with a time. */
  useStartTime?: string | null
  useEndTime?: string | null

  saleMerchantId?: string
  saleMerchantName?: string | null
  belongSubMerchantName?: string | null
  /** The store. */
  saleSubMerchantId?: string
  saleSubMerchantName?: string

  /** Whether it may be reviewed. */
  commentFlag?: boolean | Flag | null
  logisticsNum?: string | null
  receiptInfo?: { areaName?: string | null; address?: string | null; logisticsCompany?: string | null } | null
  purchaserName?: string | null
  purchaserPhone?: string | null
  remark?: string | null
  /** 0 can't be refunded, 1 can, 2 can after an approval. */
  returnSet?: number | null
  /** 0: there is no invoice yet. */
  isInvoicing?: Flag | null
  /** Whether the identity card is enough to use the ticket. */
  realName?: boolean | Flag | null
  ticketCode: WriteOffCode[]
  orderPersonList: { name?: string | null }[]
  refundApply?: {
    refundId?: string | null
    reason?: string | null
    refundApplyTime?: string | null
    imageUrls?: string[] | null
  } | null
}

const path = (name: string) => `${settings.TQV_API}/order/${name}`

/** Codes and flags may come as strings, and lists may be missing. */
const tidy = (order: PlatformOrder): PlatformOrder => ({
  ...order,
  status: Number(order.status),
  businessTypeId: `${order.businessTypeId}` as BusinessType,
  commentFlag: Boolean(Number(order.commentFlag)),
  realName: Boolean(Number(order.realName)),
  openDelivery: Boolean(Number(order.openDelivery)),
  ticketCode: listOf(order.ticketCode),
  orderPersonList: listOf(order.orderPersonList),
})

export interface OrderQuery {
  /** Empty for orders in every state. */
  statusArray: readonly number[]
  pageNo: number
  pageSize: number
}

/** Loads the visitor's orders, the newest first. */
export async function fetchOrders(query: OrderQuery, options?: RequestOptions): Promise<Page<PlatformOrder>> {
  const address = path('query/queryOrderListForClient')
  const page = await $http.load<Page<PlatformOrder>>(address, { orderBy: 'order_time desc', ...query }, options)
  return { records: listOf(page).map(tidy), total: page.total }
}

/** Decrypts an order. Rejects if it can't be read. */
export async function openOrder<T extends { orderId: string }>(text: string): Promise<T> {
  const order = await $decrypt<T>(text)
  if (!order.orderId) throw markExpected(new Error('The order can’t be read'))
  return order as T
}

export const fetchOrder = async (orderId: string): Promise<PlatformOrder> =>
  tidy(await openOrder(await $http.load<string>(path('query/queryOrderForClient'), { orderId })))

/** Loads all orders of a checkout, by their parent's id. Reporting a failure is up to the page. */
export async function fetchMergedOrders(parentId: string): Promise<PlatformOrder[]> {
  const options = { custom: { hideToast: true } }
  return listOf(await $http.ask<PlatformOrder[]>(path('query/queryCartOrderList'), { parentId }, options)).map(tidy)
}

/** Cancels all orders of a checkout. */
export const cancelMergedOrders = (parentId: string) => $http.ask(path('order/cancelOrder'), { parentId })
