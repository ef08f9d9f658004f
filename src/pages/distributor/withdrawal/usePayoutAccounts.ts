import { computed, ref, watch } from 'vue'
import { textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import type { Distributor } from '../api'
import { findMxDistributorAccount, maskNumber, noteAccountTypes, payoutSwitches } from '../payout'
import { readCachedOptions, readOptions, useSwitches } from '../switches'

/**
 * The operator's settings for withdrawals, and the accounts that they are paid to. `load` loads both: call it whenever
 * the page is shown, as an account may have been added since. `isAsked` is true while the distributor is asked to
 * verify their identity.
 */
export function usePayoutAccounts(distributor: () => Partial<Distributor>) {
  const texts = { withdrawalRuleText: '', withdrawalRule: '', withdrawalRuleLimit: '' }
  const { switches, applyOptions } = useSwitches({ ...texts, isOpenDistrobutionYX: 'F', ...payoutSwitches })
  const accountCodes = Object.keys(payoutSwitches)
  const codes = [...Object.keys(texts), ...accountCodes, 'configurationOfWithdrawalPage']

  /** The rules have loaded, even if there are none. */
  let areRulesLoaded = false
  const { data, error, load } = useRequest(async () => {
    const [rules] = await Promise.allSettled([
      readOptions(codes).then(applyOptions),
      readCachedOptions(accountCodes).then(applyOptions),
    ])
    if (rules.status === 'rejected' && !areRulesLoaded) throw rules.reason
    areRulesLoaded = true
    const accounts = await Promise.all(
      noteAccountTypes(switches).map((type) => findMxDistributorAccount(distributor(), type)),
    )
    return accounts.map((account) => textOf(account?.recvCardNo))
  })

  /** The vendor has said that an account is missing. */
  const isMissing = computed(() => Boolean(data.value?.includes('')))
  const isAsked = ref(false)
  watch(isMissing, (missing) => (isAsked.value = missing))

  /**
   * Resolves with whether money can be withdrawn. If an account is missing, or if nothing has loaded yet, reloads
   * first. Rejects if that fails.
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

  return { switches, hasAccounts, cardNo, isAsked, error, load, check }
}
