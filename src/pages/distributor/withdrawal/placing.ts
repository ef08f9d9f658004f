import type { OrderKind, PlacedOrder } from '@/utils/useOrderPlacing'
import type { Distributor } from '../api'
import { fetchWithdrawals, withdraw } from './api'

interface Facts {
  /** How many there were before it. */
  count: number
  /** How much was asked for: who types another sum later hasn't sent that one. */
  sum: string
}

interface Filed extends PlacedOrder {
  /** How many withdrawals there are with this one. */
  count: number
}

/**
 * How a sum is withdrawn once. The vendor's answer has no number by which the withdrawal could be found again, and two
 * may be equal: there is one more of them than before if it was filed.
 */
export function withdrawals(distributor: () => Partial<Distributor>): OrderKind<string, Facts, Filed> {
  let before = 0
  const numberOf = (count: number) => `${distributor().id}/${count}`
  const countFiled = async () =>
    (await fetchWithdrawals(distributor().id ?? '', { firstResult: 0, pageSize: 10 })).totalRows

  return {
    words: ['提现申请', '提现', '提现记录'],
    relayed: true,
    isShownLater: true,
    check: async () => (before = await countFiled()),
    factsOf: (sum) => ({ count: before, sum }),
    async send(sum) {
      await withdraw(distributor(), sum)
      return numberOf(before + 1)
    },
    async fetchNewest() {
      const count = await countFiled()
      return [{ orderNo: numberOf(count), count }]
    },
    isSame: ({ count }, sent) => count > sent.count,
  }
}
