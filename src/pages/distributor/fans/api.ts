import { mxGet } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'
import { Refusal } from '@/utils/requests/tellFailure'
import { identity, isAccepted } from '../api'
import type { Result } from '../api'

/** A distributor's fans and their orders. The vendor has a different list for each business. */

type Value = string | number | null

export interface Fan {
  /** Identifies the fan in requests for rooms. All others take the `openId`. */
  id?: string
  openId?: string
  nickName?: string | null
  logoUrl?: string | null
  /** 0 if the fan isn't a member. */
  memberId?: Value
  /** The number of orders, and the distributor's earnings by them: for rooms first, then for everything else. */
  resrvNum?: Value
  distributorSum?: Value
  orderNum?: Value
  commissions?: Value
}

export interface FanOrder {
  crsNo?: string | null
  mxRsvNo?: string | null
  orderNo?: string | null
  /** The vendor has misspelt this name. */
  mainOrderCcode?: string | null
  realCmsSum?: Value
  commissions?: Value
  commission?: Value
  realSalesSum?: Value
  totalPrice?: Value
  price?: Value
  orderPrice?: Value
}

/** An order, converted for the list. */
export interface FanOrderRow {
  earned: string
  total: string
  number: string
}

/** Formats a fan's figures for the list. Above ten thousand, earnings by goods and points for rooms are in "万". */
export function figuresOf(business: FanBusiness, fan: Fan, inPoints: boolean): { count: string; earned: string } {
  const isRoom = business === 'room'
  const [count, earned] = isRoom ? [fan.resrvNum, fan.distributorSum] : [fan.orderNum, fan.commissions]
  const isShortened = Number(earned) > 10_000 && (business === 'shop' || (isRoom && inPoints))
  return {
    count: textOf(count) || '0',
    earned: isShortened ? `${(Math.floor(Number(earned) / 100) / 100).toFixed(2)}万` : textOf(earned) || '0',
  }
}

type FansResponse = Result<Fan[], Fan> | null
type Holder = { list?: FanOrder[] | null; mxDistributorCombinationDetailDtoList?: FanOrder[] | null }
type OrdersResponse = Result<(FanOrder & Holder)[], FanOrder & Holder> | null

interface Business {
  fans: string
  /** The field of the response that contains the list of fans. */
  fansIn?: 'resultInfo' | 'resultInfos'
  orders: string
  /** The parameters that identify the fan in the request for orders, and others that it needs. */
  name: (fan: Fan) => Record<string, unknown>
  read: (response: OrdersResponse) => FanOrder[]
  row: (order: FanOrder) => [earned: unknown, total: unknown, number: unknown]
  /** The number of characters that are hidden at the start of an order's number. The next four are shown. */
  hidden: number
}

const { appid, hotelCode, hotelGroupCode } = identity

const businesses = {
  room: {
    fans: '/api/distribution/myFans.json',
    orders: '/api/distribution/fansOrderDetail.json',
    name: ({ id }) => ({ fansId: id }),
    read: (response) => listOf(listOf(response?.resultInfos)[0]?.list),
    row: ({ realCmsSum, realSalesSum, crsNo, mxRsvNo }) => [realCmsSum, realSalesSum, crsNo || mxRsvNo],
    hidden: 14,
  },
  shop: {
    fans: '/api/distribution/shopFansOrders',
    fansIn: 'resultInfo',
    orders: '/api/distribution/shopFansOrderDetail',
    name: ({ openId }) => ({ openId, hotelCode }),
    read: (response) => listOf(response?.resultInfo),
    row: ({ commissions, totalPrice, orderNo }) => [commissions, totalPrice, orderNo],
    hidden: 14,
  },
  combination: {
    fans: '/api/distribution/findMyFansCombinationDistributor',
    orders: '/api/distribution/findCombinationDistributorDetailList',
    name: ({ openId }) => ({ openid: openId, hotelCode }),
    read: (response) => listOf(listOf(response?.resultInfo)[0]?.mxDistributorCombinationDetailDtoList),
    row: ({ commissions, price, orderNo }) => [commissions, price, orderNo],
    hidden: 18,
  },
  ticket: {
    fans: '/api/distribution/findMyFansTicketDistributor.json',
    orders: '/api/distribution/findTicketDistributorOrderDetail',
    name: ({ openId }) => ({ openId, hotelCode, appid }),
    read: (response) => listOf(response?.resultInfos),
    row: ({ commission, orderPrice, mainOrderCcode }) => [commission, orderPrice, mainOrderCcode],
    hidden: 18,
  },
} satisfies Record<string, Business>

export type FanBusiness = keyof typeof businesses

/** A period in the vendor's format. Both dates are empty for all time. */
export interface Period {
  beginDate: string
  endDate: string
}

type Page = Pick<PageQuery, 'firstResult' | 'pageSize'>

function acceptedRows<T>(response: Result | null, datas: T[]) {
  if (!isAccepted(response)) throw new Refusal(textOf(response?.resultMessage) || '加载失败，请稍后重试')
  return { datas, totalRows: Number(response?.totalRows) || 0 }
}

/** Loads a page of the fans in one business. Only rooms can be sorted: `orderBy` is a column, and "asc" or "desc". */
export async function fetchFans(
  business: FanBusiness,
  distributorId: string,
  period: Period,
  { firstResult, pageSize }: Page,
  orderBy?: string,
) {
  const { fans, fansIn = 'resultInfos' }: Business = businesses[business]
  const response = await mxGet<FansResponse>(fans, {
    distributorId,
    firstResult,
    pageSize,
    ...identity,
    ...period,
    ...(business === 'room' && { orderBy: orderBy ?? '' }),
  })
  return acceptedRows(response, listOf(response?.[fansIn]))
}

/** Loads a page of a fan's orders. */
export async function fetchFanOrders(
  business: FanBusiness,
  distributorId: string,
  fan: Fan,
  period: Period,
  { firstResult, pageSize }: Page,
) {
  const { orders, name, read, row, hidden }: Business = businesses[business]
  const response = await mxGet<OrdersResponse>(orders, {
    hotelGroupCode,
    distributorId,
    ...name(fan),
    firstResult,
    pageSize,
    ...period,
  })
  const rows = read(response).map((order): FanOrderRow => {
    const [earned, total, number] = row(order).map(textOf) as [string, string, string]
    return { earned: earned || '0', total: total || '0', number: `****${number.slice(hidden, hidden + 4)}` }
  })
  return acceptedRows(response, rows)
}
