import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** The requests of the recharge pages. Money is in fen. */

/** An amount to pay, and the gift on top of it. */
export interface RechargePlan {
  id: string
  rechargeAmount: number
  giftAmount?: number | null
}

export const fetchRechargePlans = () =>
  $http
    .ask<RechargePlan[]>(`${settings.TQV_API}/member/mb-recharge-solution/queryForList`, { status: 1, effective: 1 })
    .then(listOf<RechargePlan>)

/** Orders a recharge. Resolves with its order number for the cashier. */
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
  /** Named in `detail-list.vue`. */
  changeType?: number | string | null
  createTime?: string | null
  /** The change of the balance. Negative if something was spent. */
  balance: number
}

export const fetchBalanceChanges = (query: { mbUserId: string; pageNo: number; pageSize: number }) =>
  $http.load<Page<BalanceChange>>(`${settings.PAY}/mb-balance/queryBalanceChangeRecordForPage`, query)
