import { mxPost } from '@/utils/marlix/client'
import { setVisitorStorage } from '@/utils/visitorStorage'
import type { Distributor } from './api'
import { identity } from './api'

/** Where a distributor's money goes to. The vendor's switches say which kinds of accounts it pays to. */

export const payoutSwitches = { profitSharingMode4YB: 'T', isOpenAnYiDistributorPay: 'F' }

export type AccountType = 'YB' | 'AY'

/** The kinds of accounts that count; none where the money goes to the wallet. The page after a withdrawal says so. */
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
  /** Addresses of the photos: the side with the portrait, and the one with the emblem. */
  idCardFront?: string | null
  idCardBack?: string | null
}

/** A number as those may see it who look over somebody's shoulder: "6222*********0005". */
export const maskNumber = (number: string) => number && `${number.slice(0, 4)}*********${number.slice(14)}`

/**
 * The account on file. Resolves with nothing where the vendor says that there is none, and rejects where it hasn't
 * answered: nobody is to prove again who they are because of a weak signal.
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
