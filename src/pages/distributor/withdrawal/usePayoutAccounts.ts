import { computed, ref, watch } from 'vue'
import { textOf } from '@/utils/oddAnswers'
import { Refusal } from '@/utils/tellFailure'
import { useRequest } from '@/utils/useRequest'
import type { Distributor } from '../api'
import { findMxDistributorAccount, maskNumber, noteAccountTypes, payoutSwitches } from '../payout'
import { readCachedOptions, readOptions, useSwitches } from '../switches'

/**
 * What the operator has set for withdrawals, and the accounts that they go to. `load` looks both up; do so at every
 * return, as an account may have been added meanwhile. `isAsked`: the distributor is to prove who they are.
 */
export function usePayoutAccounts(distributor: () => Partial<Distributor>) {
  const texts = { withdrawalRuleText: '', withdrawalRule: '', withdrawalRuleLimit: '' }
  const { switches, take } = useSwitches({ ...texts, isOpenDistrobutionYX: 'F', ...payoutSwitches })
  const accountCodes = Object.keys(payoutSwitches)
  const codes = [...Object.keys(texts), ...accountCodes, 'configurationOfWithdrawalPage']

  /** The rules have been read; perhaps there are none. */
  let isTold = false
  const { data, error, loading, load } = useRequest(async () => {
    const rules = readOptions(codes)
    await Promise.all([take(rules), take(readCachedOptions(accountCodes))])
    if (!isTold) await rules
    isTold = true
    const accounts = await Promise.all(
      noteAccountTypes(switches).map((type) => findMxDistributorAccount(distributor(), type)),
    )
    return accounts.map((account) => textOf(account?.recvCardNo))
  })

  /** The vendor has said that there is none. */
  const isMissing = computed(() => Boolean(data.value?.includes('')))
  const isAsked = ref(false)
  watch(isMissing, (missing) => (isAsked.value = missing))

  /**
   * Whether money can go out. The vendor is asked once more before anybody is asked for an account, and where it hasn't
   * told yet what it needs: rejects as long as it doesn't.
   */
  async function check(): Promise<boolean> {
    if (!data.value || error.value || isMissing.value) await load()
    if (!data.value || error.value) throw error.value ?? new Refusal('正在查询收款账号，请稍后再试')
    if (isMissing.value) isAsked.value = true
    return !isMissing.value
  }

  const hasAccounts = computed(
    () =>
      switches.isOpenDistrobutionYX === 'T' ||
      switches.profitSharingMode4YB === 'F' ||
      switches.isOpenAnYiDistributorPay === 'T',
  )
  const cardNo = computed(() => {
    const found = data.value?.find(Boolean)
    return hasAccounts.value && found ? maskNumber(found) : ''
  })

  return { switches, hasAccounts, cardNo, isAsked, error, loading, load, check }
}
