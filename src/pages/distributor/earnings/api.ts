import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { addDays, addMonths, destinationDate } from '@/utils/dates'
import { cutAmount } from '../amounts'
import { identity, isAccepted } from '../api'
import type { Distributor, Result } from '../api'
import { businesses, kinds } from './kinds'
import type { KindNumber } from './kinds'
import type { EarningRecord, FanRecord } from './records'

/** A distributor's account, in yuan or in points. */
export interface Performance {
  balanceSum?: number | string
  waitSettlementSum?: number | string
  totalSum?: number | string
  withdrawalSum?: number | string
  canWithdrawalPoint?: number | string
  totalSumPoint?: number | string
}

export const fetchPerformance = (distributorId: string) =>
  mxGet<Performance | null>('/api/distribution/myPerformance.json', { distributorId, ...identity })

/* ---------- months ---------- */

export interface Month {
  /** "YYYY年MM月" */
  name: string
  beginDate: string
  endDate: string
}

/** Returns a month, "YYYY-MM", and the five before it; by default the current one, in the destination's time zone. */
export const lastMonths = (current = destinationDate().slice(0, 7)): Month[] =>
  Array.from({ length: 6 }, (_, ago) => {
    const first = addMonths(`${current}-01`, -ago)
    const last = addDays(addMonths(first, 1), -1)
    const [year, month] = first.split('-')
    return {
      name: `${year}年${month}月`,
      beginDate: `${first} 00:00:00`,
      endDate: `${last} 23:59:59`,
    }
  })

/* ---------- the earnings of a month ---------- */

interface Sum {
  allCommissions?: number | string | null
  count?: number | string | null
  /** Responses about fans have this and `number` in place of `allCommissions` and `count`. */
  fansCms?: number | string | null
  number?: number | string | null
  commissionsMode?: string | null
}

export type EarningResponse = Omit<Result, 'resultInfo' | 'resultInfos'> & {
  /** The totals of all time. */
  resultInfo?: Sum[] | null
  /** The totals of the month, with a page of its records in the field that `kinds` names as `list`. */
  resultInfos?: (Sum & Record<string, unknown>)[] | null
}

export interface Total {
  count: number
  sum: number
}

export interface Earnings {
  datas: (EarningRecord & FanRecord)[]
  totalRows: number
  ofMonth: Total
  /** Responses about trips may lack it. The previous total still applies then. */
  ofAll?: Total
  /** "Commissions" if rewards for fans are in money, "Point" if they are in points. */
  fansMode: string
}

const totalOf = (entry: Sum | undefined): Total => ({
  count: Number(entry?.count ?? entry?.number) || 0,
  sum: cutAmount(entry?.allCommissions ?? entry?.fansCms),
})

const { FANS, MEMBER_CARD, TRIP } = businesses

/** Loads a page of a distributor's earnings in one business and month, with the totals. */
export async function fetchEarnings(
  number: KindNumber,
  { id, openid }: Partial<Distributor>,
  { beginDate, endDate }: Month,
  { firstResult, pageSize }: { firstResult: number; pageSize: number },
): Promise<Earnings> {
  const { path, list } = kinds[number]
  const query = { distributorId: id, firstResult, pageSize, beginDate, endDate, ...identity }
  const response = await (number === TRIP
    ? mxPost<EarningResponse | null>(path, { ...query, appid: config.appid })
    : mxGet<EarningResponse | null>(path, number === FANS ? { ...query, distributorOpenid: openid } : query))

  const [month] = listOf(response?.resultInfos)
  const [all] = listOf(response?.resultInfo)
  // Responses about fans and trips don't always say whether they are a success.
  const isSuccess =
    isAccepted(response) || ((number === FANS || number === TRIP) && (month || all || !response?.resultCode))
  if (!isSuccess) throw new Refusal(textOf(response?.resultMessage) || '加载失败，请稍后重试')

  const totalRows = Number(response?.totalRows) || 0
  const ofMonth = totalOf(month)
  return {
    datas: listOf(month?.[list] as EarningRecord[] | undefined),
    totalRows,
    // For member cards, the month's count is the number of records.
    ofMonth: number === MEMBER_CARD && month ? { ...ofMonth, count: totalRows } : ofMonth,
    ofAll: number === TRIP && !all ? undefined : totalOf(all),
    fansMode: all?.commissionsMode || 'Commissions',
  }
}
