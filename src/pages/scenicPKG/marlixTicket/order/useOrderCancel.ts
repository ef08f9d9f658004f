import { watch } from 'vue'
import type { Ref } from 'vue'
import { useBlockBack, useWhileLoading } from '@/kit/page'
import { showDialog, showToast } from '@/kit/ui'
import { serverNow } from '@/utils/dates'
import { $toast } from '@/utils/globalMethods/messages'
import { whileHere } from '@/utils/globalMethods/pages'
import { cancelConditions } from '@/utils/marlix/codes'
import { agreeToFee } from '@/utils/orders/agreeToFee'
import { dropKept } from '@/utils/orders/keptOrders'
import { vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { useRequest } from '@/utils/requests/useRequest'
import { useSubmit } from '@/utils/forms/useSubmit'
import { useUnpaidCheck } from '@/utils/orders/useUnpaidCheck'
import { cancelTicketOrder, fetchCancelQuestion } from '../orderApi'
import { allowsParts, cancelWay, refundableAmount } from './refund'
import { isPaid, isUnpaid } from './texts'
import type { TicketOrder } from '../types'
import type { useTicketOrder } from './useTicketOrder'
import { useTicketReturn } from './useTicketReturn'

const CANCELLED = '已发起订单取消，后台审核中，请耐心等待'
const REFUNDED = '已发起退款申请，后台审核中，请耐心等待'

/** Cancels an order, or refunds some of its tickets: those that the visitor chooses while `isChoosing`. */
export function useOrderCancel(
  { order, load, fresh, options, loadOptions }: ReturnType<typeof useTicketOrder>,
  isChoosing: Ref<boolean>,
) {
  const { sending, submit } = useSubmit()
  const blockBack = useBlockBack()
  const whileLoading = useWhileLoading()

  /** The vendor's own question, which names the fee for cancelling. */
  const { data: question, load: loadQuestion } = useRequest((now: TicketOrder) =>
    fetchCancelQuestion(now, refundableAmount(now)),
  )
  watch(order, (now) => now && isPaid(now) && loadQuestion(now))

  /** Changes the order, and reloads it to show the outcome, even if there was no response. */
  const change = (work: () => Promise<unknown>) =>
    submit(async () => {
      try {
        await work()
      } catch (cause) {
        void load()
        throw cause
      }
      await load()
    })

  const cancelWhole = async (isAuto: 'F' | 'AF', message: string) => {
    const { mainOrderCode: orderNo, hotelCode } = order.value!
    const cancelling = blockBack(() => cancelTicketOrder(orderNo, isAuto))
    await whileLoading(cancelling, '正在取消...', { mask: true })
    dropKept(vendorOrderUrl({ type: 'ticket', orderNo, hotelCode }))
    await $toast(message)
  }

  const isSurelyUnpaid = useUnpaidCheck()

  /** Cancels the order. Asks the visitor first only if it may have been paid a moment ago. */
  const concalTicket = () =>
    change(async () => {
      const wasUnpaid = isUnpaid(order.value!)
      if (isUnpaid(await fresh()) !== wasUnpaid) return showToast('订单状态已更新，请重新确认')
      if (wasUnpaid && !(await isSurelyUnpaid(order.value!.mainOrderCode))) return
      await cancelWhole('F', CANCELLED)
    })

  /**
   * Loads what must be known before a refund, and says so if that fails. `undefined` if the visitor has left the page:
   * then they aren't asked anything.
   */
  async function loadOrTell(loading: Promise<boolean>): Promise<boolean | undefined> {
    const isKnown = await whileHere(loading)
    if (isKnown === false) showToast('网络不给力，请稍后再试')
    return isKnown
  }

  const { submit: askOnce } = useSubmit()

  /** Cancels the order by its rule, or lets the visitor choose the tickets to refund. */
  const concalTicketPay = () =>
    askOnce(async () => {
      const now = order.value!
      // Don't refund all tickets just because it isn't known yet whether some of them can be refunded alone.
      if (!options.value && allowsParts(now) && !(await loadOrTell(loadOptions()))) return
      const inParts = options.value?.isOpenPartRefund === 'T'
      const decide = (vendorQuestion = '') => cancelWay(now, { inParts, question: vendorQuestion, now: serverNow() })
      const decision = decide()
      if (decision.kind === 'choose') return void (isChoosing.value = true)
      if (decision.kind === 'never') return showToast('此订单不支持线上取消')
      if (decision.kind === 'late') {
        const late = '已超过最晚可退款时间，无法退款~'
        return decision.shownAs === 'toast' ? showToast(late) : void showDialog({ title: late })
      }
      // If cancelling costs a fee, the visitor has to read the current amount first.
      const hasFee = now.cancelCondition === cancelConditions.BY_RULES && isPaid(now)
      const loadFee = async () => {
        if (hasFee && !(await loadOrTell(loadQuestion(now)))) throw undefined
        const current = decide(question.value)
        return current.kind === 'ask' ? current.question : decision.question
      }
      if (await agreeToFee(loadFee, (title) => showDialog({ title }))) await change(() => cancelWhole('F', REFUNDED))
    })

  const cancelling = { sending, change, cancelWhole: () => cancelWhole('AF', CANCELLED) }
  return { sending, concalTicket, concalTicketPay, ...useTicketReturn({ order, fresh }, isChoosing, cancelling) }
}
