import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'

/** What the recharge pages ask. Money is in fen. */

/** So much is paid, and so much is given on top. */
export interface RechargePlan {
  id: string
  rechargeAmount: number
  giftAmount?: number | null
}

export const fetchRechargePlans = () =>
  $http
    .ask<RechargePlan[]>(`${settings.TQV_API}/member/mb-recharge-solution/queryForList`, { status: 1, effective: 1 })
    .then(listOf<RechargePlan>)

/** Orders a recharge. Resolves with the number under which the cashier knows it. */
export async function orderRecharge(purchaserId: string, solutionId: string): Promise<string> {
  const { payContent } = await $http.load<{ payContent: { orderId: string } }>(
    `${settings.TQV_API}/member/mb-recharge-order/placeOrder`,
    {
      purchaserId,
      solutionId,
      payMethod: 1,
      tradeType: 'jsapi',
      openId: useStore().userInfo.openId,
      appId: settings.APPID,
    },
  )
  return payContent.orderId
}

export interface BalanceChange {
  /** See `changeName`. */
  changeType?: number | string | null
  createTime?: string | null
  /** By how much the balance has changed; less than 0 where something was spent. */
  balance: number
}

export const fetchBalanceChanges = (query: { mbUserId: string; pageNo: number; pageSize: number }) =>
  $http.load<Page<BalanceChange>>(`${settings.PAY}/mb-balance/queryBalanceChangeRecordForPage`, query)
