import type { EarningResponse, Performance } from '@/pages/distributor/earnings/api'
import { accountOf, earningsOf, inUnits, sumOf } from './distribution/earnings'
import type { Business } from './distribution/earnings'
import { distributorOf } from './distribution/members'
import { combinationsOf } from './distributionFans'
import { vendor, vendorPage } from './server'
import type { Ask } from './server'

/** The distributors' earnings by month. */

/**
 * The fields that hold points if the distributor is paid in points. Earnings in other businesses, and the totals of
 * orders, are always in yuan.
 */
const pointFields: Partial<Record<Business, string>> = {
  room: 'realCmsSum',
  shop: 'commissions',
  combination: 'commissions',
  fans: 'fansCms',
}

interface Query {
  distributorId: string
  beginDate: string
  endDate: string
  firstResult: number
  pageSize: number
}

const answer =
  (business: Business, list: string) =>
  ({ params }: Pick<Ask<Query>, 'params'>): EarningResponse => {
    const member = distributorOf(params)
    const commissionsMode = member.inPoints ? 'Point' : 'Commissions'
    const all = earningsOf(member, business)
    const found = all.filter(({ time }) => time >= params.beginDate && time <= params.endDate)
    const { datas, totalRows } = vendorPage(found, params)
    const field = member.inPoints ? pointFields[business] : undefined
    const amountOf = ({ sum }: { sum: number }) => (field ? inUnits(member, sum) : sum)
    const total = (earned: typeof all) =>
      business === 'fans'
        ? { fansCms: sumOf(earned.map((one) => ({ sum: amountOf(one) }))), number: earned.length, commissionsMode }
        : { allCommissions: sumOf(earned), count: earned.length }
    const records = datas.map((one) => ({ ...one.record, ...(field && { [field]: amountOf(one) }), commissionsMode }))
    return {
      resultCode: 0,
      totalRows,
      resultInfo: all.length ? [total(all)] : [],
      resultInfos: found.length ? [{ ...total(found), [list]: records }] : [],
    }
  }

const listed = (path: string, business: Business, list = 'detailDto') =>
  vendor.get<EarningResponse, Query>(`/api/distribution/${path}`, answer(business, list))

export default [
  vendor.get<Performance, Query>('/api/distribution/myPerformance.json', ({ params }) => {
    const member = distributorOf(params)
    const { total, waiting, balance } = accountOf(member)
    // Unlike the other sums, these two have no separate field for points.
    const [waitSettlementSum, withdrawalSum] = [waiting, member.taken].map((sum) => inUnits(member, sum))
    return {
      balanceSum: balance,
      waitSettlementSum,
      totalSum: total,
      withdrawalSum,
      canWithdrawalPoint: inUnits(member, balance),
      totalSumPoint: inUnits(member, total),
    }
  }),
  listed('achievementAjax.json', 'room', 'list'),
  listed('shopDistributorDetail.json', 'shop'),
  listed('ticketDistributorDetail.json', 'ticket'),
  listed('findMxDistributorFansAwardRecordExcelList', 'fans', 'mxDistributorFansList'),
  listed('findCardDistributorDetail.json', 'storedValue'),
  listed('findMemberDistributorDetail.json', 'memberCard'),
  vendor.get<EarningResponse | ReturnType<typeof combinationsOf>, Query & { openid?: string }>(
    '/api/distribution/findCombinationDistributorDetailList',
    ({ params }) =>
      params.openid
        ? combinationsOf(params)
        : answer('combination', 'mxDistributorCombinationDetailDtoList')({ params }),
  ),
  vendor.post<EarningResponse, Query>(
    '/hotelapi/distributionNew/pageTravelTripCommissionDetail',
    answer('trip', 'detailDto'),
  ),
]
