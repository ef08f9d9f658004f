import { computed } from 'vue'
import { useBlockBack, useDialog, useWhileLoading } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { $toast, jAlert3 } from '@/utils/globalMethods/messages'
import { agreeToFee } from '@/utils/orders/agreeToFee'
import { dropKept } from '@/utils/orders/keptOrders'
import { isBeingBooked, mayBePaid } from '@/utils/orders/payment'
import { recoverIfLost } from '@/utils/requests/lostAnswers'
import { config } from '@/utils/marlix/client'
import { fetchPackFee } from '@/utils/marlix/orders'
import { useBookedPayments } from '@/utils/orders/useBookedPayments'
import { useMxOrderActions } from '@/utils/marlix/useMxOrderActions'
import type { MxOrder } from '@/utils/marlix/useMxOrderActions'
import { useRequest } from '@/utils/requests/useRequest'
import { useSubmit } from '@/utils/forms/useSubmit'
import { refundPack } from '../api'
import { useSecondsToPay } from '../../useSecondsToPay'
import { fetchAndKeep, keptPackage, orderUrl } from './keptPackages'
import { canRefund, isFreePack, isToPay } from './texts'

/** A package order, and what can be done about it. `load` reloads it. */
export function usePackDetail(orderNo: string) {
  const ask = () => fetchAndKeep(orderNo)
  const { data: pack, error, load } = useRequest(ask)
  const kept = keptPackage(orderNo)
  pack.value = kept
  /**
   * The order shown was saved on an earlier visit: its codes work at the gate, but the page offers no actions for it.
   */
  const isKept = computed(() => Boolean(kept) && pack.value === kept)

  const order: MxOrder = { channel: 'pack', orderNo }
  /** The order as the vendor cancels it: with the codes of the whole group, not of the order's hotel. */
  const whole: MxOrder = { ...order, hotelCode: `${config.hotelCode}`, hotelGroupCode: config.hotelGroupCode }
  const { sending: acting, $$toPay, $$cancelOrder, $$cancelOrderNew } = useMxOrderActions()
  const goPay = () => $$toPay(order, load)
  useBookedPayments(
    () => (pack.value ? [pack.value] : []),
    (now) => isToPay(now) && mayBePaid(orderNo),
    load,
  )
  // If the order has been paid in the meantime, this page offers the refund.
  const cancelOrderAction = () => $$cancelOrder(whole, load, { toRefund: load, question: { title: '是否取消订单?' } })

  /* ---------- the time to pay ---------- */

  const countTime = useSecondsToPay(
    () => pack.value,
    (now) => (isToPay(now) ? now.order.leftTimeSeconds : 0),
    // The reloaded order shows the outcome. If the vendor allows a little more time, the countdown goes on.
    () => void $$cancelOrderNew(whole).then(load),
  )

  /* ---------- refunds ---------- */

  const { sending: refunding, submit } = useSubmit()
  const question = useDialog()
  const whileLoading = useWhileLoading()
  const blockBack = useBlockBack()

  async function requestRefund() {
    // Check the order first: an earlier refund may have been filed although its response was lost.
    const now = (pack.value = await whileLoading(ask(), undefined, { mask: true }))
    if (!canRefund(now)) return showToast('订单状态已更新')
    const groupCode = now.order.hotelGroupCode || now.resrvBase.hotelGroupCode
    const loadFee = () => whileLoading(fetchPackFee(orderNo, groupCode), undefined, { mask: true })
    // Also if nothing was paid: the vendor says here if the order can't be cancelled.
    if (isFreePack(now)) return loadFee().then(cancelOrderAction)
    if (!(await agreeToFee(loadFee, (fee) => question({ title: fee || '是否申请退款' })))) return
    const refunding = recoverIfLost(
      () => blockBack(() => refundPack(orderNo)),
      async () => (canRefund(await ask()) ? undefined : null),
    )
    try {
      const response = await whileLoading(refunding, '退款处理中请稍后...', { mask: true })
      // The code of an order whose refund was refused stays valid.
      if (`${response?.resultCode}` === '0') dropKept(orderUrl(orderNo))
      const otherwise = `${response?.resultCode ?? 0}` === '0' ? '退款申请已提交' : '退款失败，请稍后再试'
      if (response?.resultMsg && response.resultMsg.length <= 20) await $toast(response.resultMsg)
      else jAlert3(response?.resultMsg || otherwise)
    } finally {
      void load()
    }
  }

  return {
    pack,
    isKept,
    error,
    load,
    isBeingBooked: computed(() => Boolean(pack.value && isToPay(pack.value)) && isBeingBooked(orderNo)),
    countTime,
    acting,
    refunding,
    goPay,
    cancelOrderAction,
    refundPack: () => submit(requestRefund),
  }
}
