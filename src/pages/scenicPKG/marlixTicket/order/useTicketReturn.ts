import { ref, watch } from 'vue'
import type { Ref } from 'vue'
import { useBlockBack } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { $toast, jAlert3 } from '@/utils/globalMethods/messages'
import { config } from '@/utils/marlix/client'
import { RequestFailure } from '@/utils/requests/http'
import { CHANNEL } from '../api'
import { returnTickets } from '../orderApi'
import type { TicketOrder } from '../types'
import { keepOrder } from './keptOrders'
import { isNamed, isWhole, refundableCount, returnedCount, withReturned } from './refund'
import type { Refund } from './refund'
import type { useTicketOrder } from './useTicketOrder'

/** What `useOrderCancel` shares. */
interface Cancelling {
  sending: Ref<boolean>
  /** Changes the order, and reloads it to show the outcome. */
  change: (work: () => Promise<unknown>) => Promise<void>
  cancelWhole: () => Promise<void>
}

/** Refunds some tickets of an order: those that the visitor chooses while `isChoosing`. */
export function useTicketReturn(
  { order, fresh }: Pick<ReturnType<typeof useTicketOrder>, 'order' | 'fresh'>,
  isChoosing: Ref<boolean>,
  { sending, change, cancelWhole }: Cancelling,
) {
  const blockBack = useBlockBack()
  /** The last attempt has certainly refunded nothing: the same tickets can be sent again. */
  const isNothingReturned = ref(false)

  /** How many tickets had been refunded before an attempt whose response was lost. */
  let returnedBefore: number | undefined
  /**
   * Visitors whose refund seems to have failed try again, and would refund another ticket. So tells them if the order
   * shows that it has succeeded.
   */
  function tellReturned(now: TicketOrder): boolean {
    const refundedCount = returnedBefore === undefined ? 0 : returnedCount(now) - returnedBefore
    if (refundedCount <= 0) return false
    returnedBefore = undefined
    isChoosing.value = false
    showToast(`申请退款成功，已退${refundedCount}份`)
    return true
  }
  watch(order, (now) => now && !sending.value && tellReturned(now))

  async function ticketOrderReturn(refund: Refund) {
    if (sending.value) return showToast('取消中，请勿重复点击')
    const now = order.value!
    if (!refund.count) return showToast(isNamed(now) ? '请选择退款人或退款门票' : '请选择退票数量')
    const count = refundableCount(now)
    isNothingReturned.value = true
    await change(async () => {
      const current = await blockBack(fresh)
      if (tellReturned(current)) return
      if (refundableCount(current) !== count) return showToast('可退门票有变化，请重新选择')
      isNothingReturned.value = false
      if (isWhole(refund, now)) {
        returnedBefore = undefined
        isChoosing.value = false
        return cancelWhole()
      }
      const { hotelGroupCode, hotelCode } = config
      const request = {
        hotelGroupCode,
        hotelCode,
        otaChannel: CHANNEL,
        otaRsvNo: now.mainOrderCode,
        ticketList: refund.tickets,
        isRefundMoney: 'T' as const,
      }
      returnedBefore = returnedCount(now)
      try {
        const { resultCode, resultMessage } = await blockBack(() => returnTickets(request))
        returnedBefore = undefined
        if (Number(resultCode) !== 0) {
          isNothingReturned.value = true
          return jAlert3(resultMessage || '退款失败，请稍后再试')
        }
      } catch (cause) {
        // Perhaps only the response was lost.
        if (tellReturned(await fresh())) return
        isNothingReturned.value = !(cause instanceof RequestFailure)
        if (isNothingReturned.value) returnedBefore = undefined
        throw cause
      }
      isChoosing.value = false
      // The order may fail to reload, and the phone must not offer refunded codes at the gate.
      keepOrder((order.value = withReturned(order.value!, refund)))
      await $toast('申请退款成功')
    })
  }

  return { ticketOrderReturn, isNothingReturned }
}
