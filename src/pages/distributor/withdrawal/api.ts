import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { getStorage } from '@/utils/marlix/storage'
import { RequestFailure } from '@/utils/requests/http'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { identity, isAccepted } from '../api'
import type { Distributor, Identity, Result } from '../api'
import { noteMerchant } from '../useDistributor'

/** The withdrawals of a distributor's earnings. */

/**
 * The parameters for requests about money. For a distributor of another merchant, they identify that merchant, as far
 * as its account is stored on the phone. The app itself never stores one.
 */
export function payerIdentity(): Identity {
  if (noteMerchant({}) !== 'T') return identity
  const account = getStorage<Partial<Identity>>('accountInfo') || {}
  return {
    componentAppid: account.componentAppid || identity.componentAppid,
    appid: account.appid || config.appid,
    hotelCode: account.hotelCode || identity.hotelCode,
    hotelGroupCode: account.hotelGroupCode || identity.hotelGroupCode,
    hotelGroupId: account.hotelGroupId || identity.hotelGroupId,
  }
}

export interface ExchangeInfo {
  mxDistributorBase?: { balanceSum?: number | string | null } | null
}

/** Loads the balance that can be withdrawn, in yuan or in points, as the vendor formats it. */
export async function fetchBalance({ openid }: Partial<Distributor>): Promise<string> {
  const response = await mxGet<ExchangeInfo | null>('/api/distribution/exchange.json', { openId: openid, ...identity })
  return textOf(response?.mxDistributorBase?.balanceSum) || '0'
}

/** Files a withdrawal. Rejects with the vendor's reason if it is refused. */
export async function withdraw({ openid }: Partial<Distributor>, withdrawalSum: string): Promise<void> {
  const response = await mxPost<Result | null>('/api/distribution/withdrawalNew', {
    openId: openid,
    withdrawalSum,
    ...payerIdentity(),
  })
  if (isAccepted(response)) return
  // The outcome is unknown: the withdrawal may have been filed.
  if (response?.resultCode == null) throw new RequestFailure('The response to a withdrawal has no result code')
  throw new Refusal(textOf(response.resultMessage) || '提现未成功，请稍后再试')
}

export interface Withdrawal {
  createDatetime?: string
  withdrawalSum?: number | string
  dealNo?: string
  /** "R" in review, "I" approved, "O" paid out, "X" refused. */
  sta?: string
}

/** Loads a page of a distributor's withdrawals. */
export async function fetchWithdrawals(
  distributorId: string,
  { firstResult, pageSize }: { firstResult: number; pageSize: number },
) {
  const response = await mxGet<Result<unknown, Withdrawal> | null>('/api/distribution/cashRecords.json', {
    distributorId,
    firstResult,
    pageSize,
    ...payerIdentity(),
  })
  if (!isAccepted(response)) throw new Refusal(textOf(response?.resultMessage) || '加载失败，请稍后重试')
  const datas = listOf(response?.resultInfos)
  return { datas, totalRows: Number(response?.totalRows ?? datas.length) }
}
