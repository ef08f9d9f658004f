import type { RankingResponse } from '@/pages/distributor/ranking/api'
import type { Choice } from '@/pages/distributor/ranking/choices'
import type { Result } from '@/pages/distributor/api'
import { inUnits } from './distribution/earnings'
import { distributorOf } from './distribution/members'
import { rankingOf } from './distribution/ranking'
import { vendor, vendorPage } from './server'

/** The rankings of distributors. */

interface Query extends Choice {
  distributorId: string
  firstResult: number
  pageSize: string
}

export default [
  vendor.get<RankingResponse, Query>('/api/distribution/distributionRank.json', ({ params }) => {
    const asking = distributorOf(params)
    const onlyCommission = ['COMBINATION', 'TICKET', 'FANS'].includes(params.type)
    if (onlyCommission && params.queryType === 'ORDERPRICE') return { resultCode: -1, resultMessage: '暂不支持该排行' }
    // A distributor who is paid in points sees the earnings of all others in points, too. Orders are paid in yuan.
    const ranking = rankingOf(params).map(({ member, sum, ...one }) => ({
      isOwn: member === asking,
      ranked: { ...one, sum: params.queryType === 'ORDERPRICE' ? sum : inUnits(asking, sum) },
    }))
    const { datas, totalRows } = vendorPage(ranking, params)
    return {
      resultCode: 0,
      totalRows,
      resultInfo: ranking.find(({ isOwn }) => isOwn)?.ranked ?? null,
      resultInfos: datas.map(({ ranked }) => ranked),
    }
  }),
  vendor.get<Result<{ commissionsMode: string }>>('/api/distribution/getEnableFansCmsRule', () => ({
    resultCode: 0,
    resultInfo: { commissionsMode: 'Commissions' },
  })),
]
