import { mxPost } from '@/utils/marlix/client'
import { setVisitorStorage } from '@/utils/visitor/visitorStorage'
import type { Distributor } from './api'
import { identity } from './api'

/** The accounts that distributors are paid to. The vendor's switches say which kinds of accounts it uses. */

export const payoutSwitches = { profitSharingMode4YB: 'T', isOpenAnYiDistributorPay: 'F' }

export type AccountType = 'YB' | 'AY'

/**
 * Returns the kinds of accounts that distributors are paid to; none if the money goes to the wallet. Also stores
 * whether there are any, for the page after a withdrawal.
 */
export function noteAccountTypes(switches: typeof payoutSwitches): AccountType[] {
  const types: AccountType[] = []
  if (switches.profitSharingMode4YB === 'F') types.push('YB')
  if (switches.isOpenAnYiDistributorPay === 'T') types.push('AY')
  setVisitorStorage('isBindingCard', types.length > 0)
  return types
}

export interface PayoutAccount {
  name: string
  mobile: string
  idNo: string
  recvCustName: string
  recvMobile: string
  recvBankName: string
  recvCardNo: string
  bankCode?: string | null
  /** The URLs of the photos: the side with the portrait, and the one with the emblem. */
  idCardFront?: string | null
  idCardBack?: string | null
}

/** Masks a number, so that bystanders can't read it: "6222*********0005". */
export const maskNumber = (number: string) => number && `${number.slice(0, 4)}*********${number.slice(14)}`

/**
 * Loads the saved account. Resolves with `undefined` if the vendor says that there is none, but rejects if there is no
 * response: distributors shouldn't have to verify themselves again because of a weak signal.
 */
export async function findMxDistributorAccount(
  { id, openid }: Partial<Distributor>,
  accountType: AccountType,
): Promise<PayoutAccount | undefined> {
  const { result, retVal } = await mxPost<PayoutAccount | null>('/api/distribution/findMxDistributorAccount.json', {
    distributorOpenid: openid,
    distributorId: id,
    accountType,
    ...identity,
    __custom: true,
  })
  return (result === 1 && retVal) || undefined
}
