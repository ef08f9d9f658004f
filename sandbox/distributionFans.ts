import { toString } from 'qrcode'
import type { Result } from '@/pages/distributor/api'
import type { Fan, FanBusiness, FanOrder } from '@/pages/distributor/fans/api'
import { inUnits } from './distribution/earnings'
import { boughtBy } from './distribution/fanOrders'
import type { Bought } from './distribution/fanOrders'
import { addFan, fanBy, fans, fansOf, isWithin } from './distribution/fans'
import type { FanRecord, Period } from './distribution/fans'
import { distributorOf } from './distribution/members'
import { refuse, sort, vendor, vendorPage, web } from './server'

/** The fans of distributors: the lists of them and of their orders, and how a visitor becomes one. */

interface Query extends Period {
  distributorId: string
  firstResult: number
  pageSize: number
  /** Such as "resrvNum desc". */
  orderBy?: string
  /** The fan. Each list has its own name for this parameter. */
  fansId?: string
  openId?: string
  openid?: string
}

const sumOf = (bought: readonly Bought[]) => Math.round(bought.reduce((sum, { earned }) => sum + earned, 0) * 100) / 100

/**
 * Lists the fans who have ordered something in the period. The list for rooms also includes everyone who became a fan
 * in the period.
 */
function listFans(business: FanBusiness, query: Query): { datas: Fan[]; totalRows: number } {
  const distributor = distributorOf(query)
  const listed = fansOf(distributor.id).flatMap((fan) => {
    const bought = boughtBy(fan, business).filter(({ time }) => isWithin(time, query))
    const isListed = bought.length || (business === 'room' && isWithin(fan.since, query))
    return isListed ? [{ fan, count: bought.length, sum: inUnits(distributor, sumOf(bought)) }] : []
  })
  const rows = listed.map(({ fan: { id, openId, nickName, logoUrl, memberId }, count, sum }): Fan => {
    const who = { nickName, logoUrl, memberId }
    return business === 'room'
      ? { id, ...who, resrvNum: count, distributorSum: sum }
      : { openId, ...who, orderNum: count, commissions: sum }
  })
  const [column, direction] = (query.orderBy ?? '').split(' ')
  return vendorPage(column ? sort(rows, { orderByItems: [{ column, asc: direction === 'asc' }] }) : rows, query)
}

const fanOf = ({ fansId, openId = '', openid = openId }: Query): FanRecord =>
  fans.value.find(({ id, openId: own }) => (fansId ? id === fansId : own === openid)) ?? refuse('粉丝不存在')

const listOrders = (business: FanBusiness, query: Query) =>
  vendorPage(
    boughtBy(fanOf(query), business).filter(({ time }) => isWithin(time, query)),
    query,
  )

/** A fan's orders of packages. The same URL returns a distributor's earnings if no fan is named. */
export function combinationsOf(query: Query): Result<{ mxDistributorCombinationDetailDtoList: FanOrder[] }[]> {
  const { datas, totalRows } = listOrders('combination', query)
  const list = datas.map(({ number, earned, price }) => ({ orderNo: number, commissions: earned, price }))
  return { resultCode: 0, totalRows, resultInfo: list.length ? [{ mxDistributorCombinationDetailDtoList: list }] : [] }
}

export default [
  vendor.get<Result<null, Fan>, Query>('/api/distribution/myFans.json', ({ params }) => {
    const { datas, totalRows } = listFans('room', params)
    return { resultCode: 0, resultInfos: datas, totalRows }
  }),
  vendor.get<Result<Fan[]>, Query>('/api/distribution/shopFansOrders', ({ params }) => {
    const { datas, totalRows } = listFans('shop', params)
    return { resultCode: 0, resultInfo: datas, totalRows }
  }),
  vendor.get<Result<null, Fan>, Query>('/api/distribution/findMyFansCombinationDistributor', ({ params }) => {
    const { datas, totalRows } = listFans('combination', params)
    return { resultCode: 0, resultInfos: datas, totalRows }
  }),
  vendor.get<Result<null, Fan>, Query>('/api/distribution/findMyFansTicketDistributor.json', ({ params }) => {
    const { datas, totalRows } = listFans('ticket', params)
    return { resultCode: 0, resultInfos: datas, totalRows }
  }),

  vendor.get<Result<null, { list: FanOrder[] }>, Query>('/api/distribution/fansOrderDetail.json', ({ params }) => {
    const { datas, totalRows } = listOrders('room', params)
    const list = datas.map(({ number, earned, price }, index) => ({
      // Orders by phone have another kind of number.
      ...(index % 4 === 3 ? { crsNo: '', mxRsvNo: number } : { crsNo: number }),
      realCmsSum: earned,
      realSalesSum: price,
    }))
    return { resultCode: 0, totalRows, resultInfos: list.length ? [{ list }] : [] }
  }),
  vendor.get<Result<FanOrder[]>, Query>('/api/distribution/shopFansOrderDetail', ({ params }) => {
    const { datas, totalRows } = listOrders('shop', params)
    const resultInfo = datas.map(({ number, earned, price }) => ({
      orderNo: number.slice(0, 16),
      commissions: earned,
      totalPrice: price,
    }))
    return { resultCode: 0, totalRows, resultInfo }
  }),
  vendor.get<Result<null, FanOrder>, Query>('/api/distribution/findTicketDistributorOrderDetail', ({ params }) => {
    const { datas, totalRows } = listOrders('ticket', params)
    const resultInfos = datas.map(({ number, earned, price }) => ({
      mainOrderCcode: number,
      commission: earned,
      orderPrice: price,
    }))
    return { resultCode: 0, totalRows, resultInfos }
  }),

  vendor.get<null, { distributorId?: string }>('/api/distribution/developFansHFive.json', ({ params, visitor }) => {
    const distributor = distributorOf(params)
    if (distributor.visitorId === visitor.id) refuse('不能成为自己的粉丝')
    const known = fanBy(visitor)
    // The vendor gives no reason if the visitor is this distributor's fan already.
    if (known) refuse(known.distributorId === distributor.id ? '' : '您已是其他分销员的粉丝，无法重复绑定')
    addFan(distributor.id, visitor)
    return null
  }),

  vendor.get<{ accountId: string }>('/api/wechat/platform/wechatAccountInf', () => ({ accountId: 'gh_0000000000d4' })),
  /** The QR code for following the operator's account. Here it opens the app. */
  web.get('accountQRCode', async ({ request }) => {
    const code = await toString(new URL('/', request.url).href, { type: 'svg' })
    return new Response(code, { headers: { 'Content-Type': 'image/svg+xml' } })
  }),
]
