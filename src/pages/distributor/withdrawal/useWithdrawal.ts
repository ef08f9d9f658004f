import { reactive, ref, watch } from 'vue'
import { prepareWhenIdle } from '@/kit/idle'
import { open } from '@/kit/nav'
import { blockBackWhile, useCovered, useDialog, usePage } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { useDraft } from '@/utils/forms/useDraft'
import { useSubmit } from '@/utils/forms/useSubmit'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { $getPage } from '@/utils/globalMethods/pages'
import { useOrderPlacing } from '@/utils/orders/useOrderPlacing'
import { Refusal } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import { cutAmount } from '../amounts'
import { useDistributorOrLeave } from '../useDistributor'
import { fetchBalance, payerIdentity } from './api'
import { withdrawals } from './placing'
import { AGREEMENT, findFault, limitAmount } from './rules'
import { usePayoutAccounts } from './usePayoutAccounts'

const SUCCESS = '/pages/distributor/exchangeTips'

/** A withdrawal: the balance, the account that it is paid to, and the request. */
export function useWithdrawal() {
  const page = usePage()
  prepareWhenIdle(SUCCESS)
  const { distributor, distributorId, inPoints, load: loadDistributor } = useDistributorOrLeave()
  const accounts = usePayoutAccounts(() => distributor.value)

  const form = reactive({ money: '' })
  useDraft('withdrawal', form, { sessionOnly: true })
  const isAgreed = ref(true)

  const placing = useOrderPlacing(
    'withdrawal',
    withdrawals(() => distributor.value),
  )
  const { sending, submit } = useSubmit()
  // This also blocks "back" while a withdrawal whose response was lost is looked up: a visitor who left and came back
  // would send it again.
  blockBackWhile(sending)

  const {
    data: balance,
    error,
    load,
    clear,
  } = useRequest(async () => {
    if (!(await loadDistributor(payerIdentity()))) return undefined
    void accounts.load()
    const earlier = sending.value ? undefined : await placing.recover()
    if (earlier) void submit(() => tellEarlier(earlier.facts.sum))
    return fetchBalance(distributor.value)
  })

  watch(
    () => form.money,
    (typed) => balance.value !== undefined && (form.money = limitAmount(typed.trim(), balance.value)),
  )
  const takeAll = () => (form.money = `${cutAmount(balance.value)}`)

  const ask = useDialog()
  const covered = useCovered()
  /**
   * Tells the visitor that an earlier withdrawal was filed although its response was lost. Otherwise they would file it
   * again. What they have typed since then hasn't been sent. If they leave before they have read the message, the page
   * shows it again next time.
   */
  async function tellEarlier(sum: string) {
    if (sum === form.money) form.money = ''
    await ask({ title: '提示', content: `上一笔提现申请已提交：¥${sum}`, showCancel: false })
    if (!covered.value) placing.showed()
  }

  async function send() {
    if (!form.money) return
    if (!(await accounts.check())) return
    if (accounts.hasAccounts.value && !isAgreed.value) return jAlert3(`请同意${AGREEMENT}`)
    const fault = findFault(form.money, balance.value ?? '0', accounts.switches)
    if (fault) return jAlert3(fault)

    // The amount is no choice that needs a question: if an earlier one was filed instead, `tellEarlier` says so.
    const placed = await whileLoading(placing.place(form.money, null), '提交中…', { mask: true })
    if (!placed) return
    // Hide the old balance, so that it isn't offered again.
    clear()
    void load()
    const { sum } = placed.facts
    if (sum !== form.money) return tellEarlier(sum)
    placing.showed()
    form.money = ''
    if ($getPage() === page) await open(SUCCESS, { distributorId: distributorId.value })
    else showToast('提现申请已提交')
  }

  const withdraw = () =>
    submit(() =>
      send().catch((error) => {
        // The balance may be lower by now.
        if (error instanceof Refusal) void load()
        throw error
      }),
    )

  return {
    distributorId,
    inPoints,
    accounts,
    form,
    isAgreed,
    balance,
    error,
    load,
    takeAll,
    sending,
    withdraw,
  }
}
