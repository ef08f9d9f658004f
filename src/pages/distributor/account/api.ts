import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { rejectWithRefusal, Refusal } from '@/utils/requests/tellFailure'
import { identity } from '../api'
import type { Distributor } from '../api'
import { findMxDistributorAccount } from '../payout'
import type { AccountType, PayoutAccount } from '../payout'

/** Requests to verify a distributor's identity, and to save the bank card that they are paid to. */

declare module '@/store/types' {
  interface MxUserInfo {
    /** The number of the member's identity card. */
    idNo?: string
  }
}

const { componentAppid, appid, hotelCode, hotelGroupCode } = identity

export interface Bank {
  code: string
  name?: string | null
}

export interface BankResponse {
  result: number
  retVal?: { code: string; val: string }[] | null
}

/** Loads the banks that the vendor pays to, filtered by a part of their names. */
export async function fetchBanks(name = ''): Promise<Bank[]> {
  const response = await mxGet<BankResponse | null>('/api/distribution/mxpaycenterDicList.json', {
    appid,
    componentAppid,
    hotelCode,
    hotelGroupCode,
    name,
  })
  // Unlike nearly all other services, this one returns 0 for a success.
  if (`${response?.result}` !== '0') throw new Refusal('银行列表加载失败，请稍后再试')
  return listOf(response?.retVal).map(({ code, val }) => ({ code: textOf(code), name: val }))
}

/** Checks the code of a text message. */
export const verifyMobile = (sent: { mobile: string; verifyCode: string; verifyId: string }) =>
  mxGet('/api/member/edmVerify.json', { ...identity, ...sent, appid: config.appid }, true).catch(rejectWithRefusal)

/** The photos of an identity card as Base64, without the prefix of a "data:" URL. */
export interface PhotoCopies {
  idCardFrontBase64: string
  idCardBackBase64: string
}

/** Sends an account, which the vendor checks and saves. Rejects with a `Refusal` if the vendor refuses it. */
export async function saveAccount(
  { id = '', openid = '' }: Partial<Distributor>,
  account: PayoutAccount,
  copies: PhotoCopies,
): Promise<true> {
  const { idCardBack } = account
  const { result, msg } = await mxPost('/api/distribution/distributorAccount.json', {
    ...account,
    idCode: '01',
    distributorId: id,
    distributorOpenid: openid,
    handIdCardUrl: idCardBack,
    settleBackCardUrl: idCardBack,
    ...copies,
    ...identity,
    __custom: true,
  })
  if (result !== 1) throw new Refusal(textOf(msg) || '实名认证失败，请修改信息后，重新发起认证')
  return true
}

/**
 * Loads a distributor's account of any of these kinds. `isWhole` says whether there is one of each kind. Rejects if
 * none was found but a request has failed, as there may be one after all.
 */
export async function findAccount(distributor: Partial<Distributor>, types: readonly AccountType[]) {
  const results = await Promise.allSettled(types.map((type) => findMxDistributorAccount(distributor, type)))
  const account = results.map((result) => (result.status === 'fulfilled' ? result.value : undefined)).find(Boolean)
  const lost = results.find((result) => result.status === 'rejected')
  if (!account && lost) throw lost.reason
  return { account, isWhole: results.every((result) => result.status === 'fulfilled' && result.value) }
}

/** The person whose photos the vendor still lacks. */
export type Holder = Pick<PayoutAccount, 'name' | 'mobile' | 'idNo'>

/** Loads the member's record from the vendor's payroll service for freelancers; `undefined` if there is none. */
export async function findFreelanceManSign(): Promise<Holder | undefined> {
  const { mobile, idNo } = useStore().mxUserInfo
  const { result, retVal } = await mxGet<Holder | null>('/api/companyV2Controller/findFreelanceManSign.json', {
    accountType: 'YX',
    mobile,
    idNo,
    hotelGroupCode,
    __custom: true,
  })
  return (result === 1 && retVal) || undefined
}

/** Adds the photos to the person's saved record. */
export async function sendPhotos(holder: Holder | undefined, copies: PhotoCopies): Promise<void> {
  const { name = '', mobile = '', idNo = '' } = holder ?? {}
  const response = await mxPost<{ response?: string } | null>('/api/distribution/distributorAccountMakeUp.json', {
    name,
    recvMobile: mobile,
    idNo,
    ...copies,
  })
  const { code, message } = JSON.parse(response?.response || '{}') as { code?: string | number; message?: string }
  if (`${code}` !== '0000') throw new Refusal(textOf(message) || '提交未成功，请稍后再试')
}
