import { computed, ref, watch } from 'vue'
import { prepareWhenIdle } from '@/kit/idle'
import { open } from '@/kit/nav'
import {
  onHide,
  onShow,
  useBlockBackBriefly,
  useClose,
  useCovered,
  useDialog,
  usePage,
  useWhileLoading,
} from '@/kit/page'
import { withQuery } from '@/kit/query'
import { showToast } from '@/kit/ui'
import { PaymentUnavailable } from '@/kit/wechat'
import { useStore } from '@/store'
import { serverNow } from '@/utils/dates'
import { $goLogin } from '@/utils/globalMethods/account'
import { $toast } from '@/utils/globalMethods/messages'
import { copyWithNotice } from '@/utils/globalMethods/phone'
import {
  isCancelled,
  isOfGroup,
  isPaidOrCancelled,
  needsRefund,
  orderTypeOf,
  useToOrder,
  vendorRefundUrl,
} from '@/utils/marlix/vendorOrder'
import type { PayableOrder } from '@/utils/marlix/vendorOrder'
import { recoverIfLost } from '@/utils/requests/lostAnswers'
import { cancelOrder, fetchPayable } from '@/utils/marlix/orders'
import { textOf } from '@/utils/requests/oddAnswers'
import { isBeingBooked, mayBePaid, noteHandOver, noteUnknownOutcome, requestPayment } from '@/utils/orders/payment'
import type { SignedPayment } from '@/utils/orders/payment'
import { tellIfCancelled } from '@/utils/orders/paidInVain'
import { Refusal } from '@/utils/requests/tellFailure'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useBookedPayments } from '@/utils/orders/useBookedPayments'
import { useRequest } from '@/utils/requests/useRequest'
import { useSubmit } from '@/utils/forms/useSubmit'
import { useCountDown } from '@/utils/orders/useTimeToPay'
import { useUnclearPayment, useUnpaidCheck } from '@/utils/orders/useUnpaidCheck'
import { cancelGroupPayment, fetchPayWays, startPayment } from './api'
import { tellUnavailable } from './payWays'

const SUCCESS = '/pages/pay/pay-success'

const methods = [
  { payType: 'wechat_mini_app', name: '微信支付', icon: 'wechatPayIcon.png' },
  { payType: 'wechat_h5', name: '微信H5支付', icon: 'wechatPayIcon.png' },
  { payType: 'h5_alipay', name: '支付宝H5支付', icon: 'aliPayIcon.png' },
]

/**
 * Takes the payment for one of the vendor's orders. Reloads the order before it is paid or cancelled: it may have been
 * paid in a browser in the meantime, or by a payment whose response was lost.
 */
export function useVendorCashier() {
  const { orderNo = '', hotelCode = '', type: rawType } = usePage().options
  const type = orderTypeOf(rawType)

  async function ask(): Promise<PayableOrder> {
    const now = await fetchPayable(type, orderNo, hotelCode)
    return { ...now, paid: now.paid || (isBeingBooked(orderNo) && !isCancelled(now)) }
  }
  const { data: order, error, load } = useRequest(ask)
  const { sending, submit } = useSubmit()

  /* ---------- navigation ---------- */

  const leave = useClose()
  /** The visitor is on another page, perhaps because this one was closed. */
  const isElsewhere = useCovered()
  const question = useDialog()
  const whileLoading = useWhileLoading()
  const place = () => ({ id: order.value!.record.id, orderNo, hotelCode: order.value!.hotelCode })
  const toOrder = useToOrder()
  const toOrderDetail = () => toOrder({ type, ...place() })
  prepareWhenIdle(SUCCESS)
  const toSuccess = () => {
    const { id: orderId, ...rest } = place()
    return leave(withQuery(SUCCESS, { orderType: type, orderId, ...rest }))
  }

  /* ---------- the current order ---------- */

  /** The order as a payment or a cancellation has loaded it, which decides for itself what follows. */
  let handled: PayableOrder | undefined
  const fresh = async (): Promise<PayableOrder> => (order.value = handled = await ask())

  const isLate = ({ deadline }: PayableOrder) => deadline !== undefined && deadline <= serverNow()

  /** Leaves the cashier if the order is paid or over, and returns whether it does. */
  function leaveIfSettled({ paid, over }: PayableOrder): boolean {
    if (paid) void toSuccess()
    else if (over) void toOrderDetail()
    return paid || over
  }

  /** Leaves the cashier if the order can't be paid, and returns whether it does. */
  function leaveUnlessPayable(now: PayableOrder): boolean {
    if (leaveIfSettled(now)) return true
    if (!now.groupFailed) return false
    showToast('拼团失败，订单无法支付', { duration: 3000 })
    void toOrderDetail()
    return true
  }

  const { getCountDown, stop } = useCountDown()
  const countdown = ref('')
  const isTimeUp = ref(false)

  function countTime({ deadline }: PayableOrder) {
    if (!deadline) return
    getCountDown(deadline, 0, (text) => {
      countdown.value = text ?? ''
      isTimeUp.value = text === null
    })
  }

  async function refresh() {
    isTimeUp.value = false
    // While the network is slow, and if it fails, the time runs on for the order as it was.
    if (order.value && !isLate(order.value)) countTime(order.value)
    else countdown.value = ''
    await load()
  }
  // Watch the order, as a retry may bring it later. This also ends a payment that the platform never reports. If the
  // visitor is on another page, `onShow` refreshes again when they come back.
  watch(order, (now) => {
    if (now && now !== handled && !isElsewhere.value && !leaveUnlessPayable(now)) countTime(now)
  })

  const store = useStore()
  onShow(() => (store.token ? refresh() : void $goLogin()))
  onHide(stop)

  // The visitor may have paid in a browser, or before the page was reloaded.
  useBookedPayments(
    () => (order.value && !sending.value ? [order.value] : []),
    () => mayBePaid(orderNo),
    refresh,
  )

  // If a payment is in flight, wait for its outcome first.
  watch(
    () => isTimeUp.value && !sending.value,
    (isOver) => isOver && void submit(endUnpaid),
  )

  /** The visitor has gone to pay in a browser. However long that takes, the app can't tell how far they are. */
  let isPayingElsewhere = false

  async function endUnpaid() {
    isTimeUp.value = false
    if (type === 'shop') return toOrderDetail()
    const now = await fresh()
    if (leaveUnlessPayable(now)) return
    if (!isLate(now)) return void refresh()
    if (!isPayingElsewhere && !mayBePaid(orderNo)) await cancel(now)
    void toOrderDetail()
  }

  /* ---------- paying ---------- */

  const isSurelyUnpaid = useUnpaidCheck()
  const tellUnclear = useUnclearPayment()

  const { data: offered } = useAnswer(
    () => order.value && { type, payNumber: order.value.payNumber, hotelCode: order.value.hotelCode },
    fetchPayWays,
  )
  const payMethod = computed(() => {
    const known = ['wechat_mini_app', ...(offered.value ?? []).map((method) => method.payType)]
    return methods.filter((method) => known.includes(method.payType))
  })
  const payType = ref('wechat_mini_app')

  const pay = () =>
    submit(async () => {
      const method = payType.value
      if (!method) return showToast('请选择支付方式')
      const now = await fresh()
      if (leaveUnlessPayable(now)) return
      if (isLate(now)) return endUnpaid()
      if (!(await isSurelyUnpaid(orderNo))) return
      // A visitor who has left the cashier may already be paying again from another page.
      if (isElsewhere.value) return
      const response = textOf(await startPayment(now, method))
      if (isElsewhere.value) return
      if (!response) throw new Refusal('暂时无法支付，请稍后再试')
      if (method === 'wechat_mini_app') await collect(JSON.parse(response) as SignedPayment)
      else await offerAddress(response)
    })

  async function collect(signed: SignedPayment) {
    try {
      await requestPayment(signed, orderNo)
    } catch (cause) {
      if (cause instanceof PaymentUnavailable) return tellUnavailable(payMethod.value.length > 1)
      return afterFailure()
    }
    if (isElsewhere.value) showToast('支付成功')
    void toSuccess()
    void tellIfCancelled(async () => isCancelled(await fetchPayable(type, orderNo, hotelCode)))
  }

  /** Checks whether a payment has really failed, or only its response was lost. */
  async function afterFailure() {
    const now = await fresh().catch(() => undefined)
    if (!now) {
      noteUnknownOutcome(orderNo)
      return tellUnclear('请稍后到订单中查看')
    }
    if (leaveUnlessPayable(now)) return
    showToast('支付失败')
    if (isOfGroup(now)) await cancelGroupPayment(now)
  }

  async function offerAddress(address: string) {
    const content = '点击下方复制按钮,打开浏览器,粘贴网址,即可支付'
    if (!(await question({ title: '提示', content, confirmText: '复制' }))) return
    if (!(await copyWithNotice(address, '请稍后再试'))) return
    isPayingElsewhere = true
    noteHandOver(orderNo)
  }

  /* ---------- cancelling ---------- */

  /** A visitor who leaves earlier would still find the order unpaid on its page. */
  const blockBack = useBlockBackBriefly()

  /** Cancels the order. If the response is lost, the order itself shows whether it was cancelled. */
  const cancel = (now: PayableOrder) =>
    blockBack(() =>
      recoverIfLost<unknown>(
        () => cancelOrder(now),
        async () => (await ask()).over || undefined,
      ),
    )

  let isAsking = false

  async function onCancel() {
    if (sending.value || isAsking) return
    isAsking = true
    const agreed = await question({ title: '提示', content: '确定取消订单吗？' })
    isAsking = false
    if (!agreed) return
    await submit(async () => {
      const now = await blockBack(fresh)
      if (type !== 'shop' && isPaidOrCancelled(now)) {
        if (!isElsewhere.value) return void open(vendorRefundUrl({ type, orderNo: now.number, hotelCode }))
        return showToast(needsRefund(now) ? '订单已支付，如需取消请申请退款' : '订单状态已更新')
      }
      if (leaveIfSettled(now) || !(await isSurelyUnpaid(orderNo))) return
      await whileLoading(cancel(now), type === 'shop' ? '提交中' : '取消中', { mask: true })
      if (type === 'shop') await $toast('提交成功', 'success')
      if (type === 'ticket') showToast('已发起订单取消，后台审核中，请耐心等待')
      void toOrderDetail()
    })
  }

  return { order, error, refresh, countdown, sending, payMethod, payType, pay, onCancel, toOrderDetail }
}
