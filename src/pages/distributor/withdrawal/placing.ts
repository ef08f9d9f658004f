import type { OrderKind, PlacedOrder } from '@/utils/orders/useOrderPlacing'
import type { Distributor } from '../api'
import { fetchWithdrawals, withdraw } from './api'

interface Facts {
  /** The number of withdrawals before this one. */
  count: number
  /** The requested amount. The visitor may have typed another one since, which wasn't sent. */
  sum: string
}

interface Filed extends PlacedOrder {
  /** The number of withdrawals, including this one. */
  count: number
}

/**
 * Withdraws a sum only once. The vendor's response has no number by which the withdrawal could be found again, and two
 * withdrawals may be equal. But if this one was filed, there is one withdrawal more than before.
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
