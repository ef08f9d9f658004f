import type { Result } from '@/pages/distributor/api'
import type { ExchangeInfo, Withdrawal } from '@/pages/distributor/withdrawal/api'
import { accountOf, inUnits, rateOf } from './distribution/earnings'
import { distributorOf, findDistributor } from './distribution/members'
import type { Member } from './distribution/members'
import { options } from './distribution/options'
import { refuse, state, vendor, vendorPage, type Ask, type VendorPageQuery } from './server'
import { minutes, moment } from './world'

/** The withdrawals of distributors. Those who are paid in points withdraw points. */

/**
 * Earlier withdrawals: each state, and more than a page of them. `Member.taken` includes those in review, approved or
 * paid out.
 */
const past = (distributorId: string, sums: [number, Withdrawal['sta']][]) =>
  sums.map(([withdrawalSum, sta], index) => ({
    distributorId,
    withdrawalSum,
    sta,
    createDatetime: moment(-2 - 9 * index, `1${index % 10}:2${index % 10}:08`),
    dealNo: `TX${distributorId}${`${sums.length - index}`.padStart(4, '0')}`,
  }))

const withdrawals = state('distributionWithdrawals', () => [
  ...past('901001', [
    ...([
      [15, 'R'],
      [12, 'I'],
      [50, 'X'],
      [13, 'O'],
    ] as [number, string][]),
    ...Array.from({ length: 8 }, (): [number, string] => [10, 'O']),
    // The vendor has states that the app doesn't know.
    [60, 'C'],
  ]),
  ...past('901003', [[200, 'O']]),
])

/** Returns the visitor as a distributor. Distributors can only see and withdraw their own money. */
const ownerOf = ({ params, visitor }: Pick<Ask<{ openId?: string }>, 'params' | 'visitor'>) =>
  (params.openId === visitor.openId && findDistributor(visitor)) || refuse('分销员不存在')

const balanceOf = (member: Member) => inUnits(member, accountOf(member).balance)

function findFault(member: Member, sum: number): string | undefined {
  if (!member.account) return '请先完成实名认证后再提现'
  if (!(sum > 0) || !Number.isInteger(Math.round(sum * 1e6) / 1e4)) return '提现金额有误'
  if (sum < Number(options.withdrawalRule)) return `单笔提现不能少于${options.withdrawalRule}元，请修改金额后重新提交`
  return sum > balanceOf(member) ? '可提现余额不足' : undefined
}

export default [
  vendor.get<ExchangeInfo, { openId?: string }>('/api/distribution/exchange.json', ({ params, visitor }) => ({
    // The balance is a string here, and a number in other responses.
    mxDistributorBase: { balanceSum: `${balanceOf(ownerOf({ params, visitor }))}` },
  })),

  /** Files every request, even if it is sent twice. */
  vendor.post<Result, { openId?: string; withdrawalSum: string }>(
    '/api/distribution/withdrawalNew',
    ({ params, visitor }) => {
      const member = ownerOf({ params, visitor })
      const sum = Number(params.withdrawalSum)
      const fault = findFault(member, sum)
      if (fault) return { resultCode: -1, resultMessage: fault }
      member.taken = Math.round((member.taken + sum / rateOf(member)) * 1000) / 1000
      const dealNo = `TX${member.id}${`${withdrawals.value.length + 1}`.padStart(4, '0')}`
      withdrawals.value.unshift({
        distributorId: member.id,
        withdrawalSum: sum,
        sta: 'R',
        dealNo,
        createDatetime: minutes(0),
      })
      return { resultCode: 0, resultMessage: '' }
    },
  ),

  vendor.get<Result<null, Withdrawal>, VendorPageQuery & { distributorId: string }>(
    '/api/distribution/cashRecords.json',
    ({ params }) => {
      const { id } = distributorOf(params)
      const { datas, totalRows } = vendorPage(
        withdrawals.value.filter(({ distributorId }) => distributorId === id),
        params,
      )
      return { resultCode: 0, resultInfos: datas, totalRows }
    },
  ),
]
