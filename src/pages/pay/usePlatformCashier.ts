import { computed, ref } from 'vue'
import { orderStates } from '@/components/shop/orderDictionary'
import { fetchOrders } from '@/components/shop/orders'
import { prepareWhenIdle } from '@/kit/idle'
import { isBelow } from '@/kit/nav'
import { onBack, onShow, useClose, useCovered, usePage, useWhileLoading } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { sleep } from '@/kit/turns'
import { showToast } from '@/kit/ui'
import { PaymentUnavailable } from '@/kit/wechat'
import { useStore } from '@/store'
import { useSubmit } from '@/utils/forms/useSubmit'
import { $goLogin } from '@/utils/globalMethods/account'
import {
  isBeingBooked,
  isBeingCharged,
  mayBePaid,
  noteUnknownOutcome,
  payFromBalance,
  payTypes,
  requestPayment,
} from '@/utils/orders/payment'
import type { CashierQuery } from '@/utils/orders/payment'
import { tellIfCancelled } from '@/utils/orders/paidInVain'
import { useBookedPayments } from '@/utils/orders/useBookedPayments'
import { useUnclearPayment, useUnpaidCheck } from '@/utils/orders/useUnpaidCheck'
import { RequestFailure } from '@/utils/requests/http'
import { refusalOf } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import { BALANCE, isShort, tellUnavailable, defaultMethod } from './payWays'
import { beginPayment, cancelParkingOrder, fetchBill, quietly } from './platformApi'
import type { Bill } from './platformApi'

const ALL_ORDERS = '/pages/myPKG/order/main?tab=0'
const UNPAID_ORDERS = '/pages/myPKG/order/main?tab=1'
const VENDOR_ORDERS = '/pages/myPKG/order/marlix'
const RECHARGE = '/pages/myPKG/recharge/main'
const SUCCESS = '/pages/myPKG/order/pay-success'
const PARKING_LOT = '/pages/scenicPKG/park/main'

/** Returns the URL only if it opens one of these pages: it comes from a link, which anyone may have written. */
const known = (url: unknown, ...routes: string[]): string | undefined =>
  typeof url === 'string' && routes.includes(url.split('?')[0]!) ? url : undefined

export function readCashierQuery(text = ''): CashierQuery | undefined {
  try {
    const query = JSON.parse(text) as CashierQuery | null
    if (!query?.orderId) return undefined
    return {
      ...query,
      orderId: `${query.orderId}`,
      payType: (Number(query.payType) || payTypes.ORDER) as CashierQuery['payType'],
      redirectUrl: known(query.redirectUrl, '/pages/myPKG/order/main', '/pages/guide/order-detail'),
      successUrl: known(query.successUrl, '/pages/scenicPKG/park/pay-success'),
    }
  } catch {
    return undefined
  }
}

/** Long enough to read why a payment isn't possible. */
const READING_MS = 1800
/** The longest wait for a response that is useful but not essential. */
const MAX_WAIT_MS = 3000

/** Whether all orders of a payment are cancelled. */
async function areCancelled(payParentNo: string): Promise<boolean> {
  const { records } = await fetchOrders({ statusArray: [], pageNo: 1, pageSize: 50 }, quietly)
  const paid = records.filter(({ orderParent }) => orderParent?.payParentNo === payParentNo)
  return paid.length > 0 && paid.every(({ status }) => status === orderStates.CANCELLED)
}

/**
 * Takes payments through the platform's pay service. That service can't show an order, so the cashier loads the bill
 * before each payment, and again after each one that has failed or whose response was lost. If the service no longer
 * accepts a payment, the visitor neither pays again nor reads that the payment has failed.
 */
export function usePlatformCashier() {
  const query = readCashierQuery(usePage().options.query)
  const { orderId = '', payType, redirectUrl, successUrl, parkOrderId } = query ?? {}
  const number = parkOrderId || orderId
  const store = useStore()
  const whileLoading = useWhileLoading()
  const { sending, submit } = useSubmit()

  /* ---------- navigation ---------- */

  const leave = useClose()
  const leaveTo = (url?: string) => leave(url && isBelow(url) ? undefined : url)
  /** The visitor is on another page, perhaps because this one was closed. */
  const isElsewhere = useCovered()

  /** Returns to whatever was to be paid, such as an order or a recharge. */
  function toOrder() {
    if (payType === payTypes.ROOM) return leaveTo(VENDOR_ORDERS)
    if (payType === payTypes.RECHARGE) return leaveTo(RECHARGE)
    return leaveTo(redirectUrl)
  }

  /** Opens all orders instead of the unpaid ones, which don't include an order that can no longer be paid. */
  const toAllOrders = () =>
    payType === payTypes.ORDER && (redirectUrl || isBelow(UNPAID_ORDERS)) ? leaveTo(ALL_ORDERS) : toOrder()

  if (payType === payTypes.ORDER) prepareWhenIdle(SUCCESS)
  if (payType === payTypes.PARKING) prepareWhenIdle(successUrl ?? PARKING_LOT)

  async function afterSuccess(outOrderId: string) {
    // Also tell a visitor who has left the cashier.
    if (payType === payTypes.RECHARGE || isElsewhere.value) showToast('支付成功')
    if (payType === payTypes.PARKING) return leave(successUrl ?? PARKING_LOT)
    if (payType === payTypes.ORDER) return leave(withQuery(SUCCESS, { orderId: outOrderId }))
    return toOrder()
  }

  /** Leaves the cashier, except for a parking fee: the visitor can retry that here. */
  async function afterFailure(why: string) {
    await showMessage(why)
    if (isElsewhere.value) return
    if (payType === payTypes.RECHARGE) showToast('支付失败')
    if (payType === payTypes.ORDER) await leaveTo(UNPAID_ORDERS)
    else if (payType !== payTypes.PARKING) await toOrder()
  }

  async function showMessage(text: string) {
    if (isElsewhere.value) return
    showToast(text, { duration: 2000, mask: true })
    await sleep(READING_MS)
  }

  /* ---------- what is to be paid ---------- */

  /** Loads the bill. If it can't be paid, or no longer can, leaves the cashier and resolves with `undefined`. */
  async function askOrLeave(): Promise<Bill | undefined> {
    try {
      if (!isBeingBooked(number)) return await fetchBill(orderId)
      await showMessage('已支付，正在确认到账，请勿重复支付')
    } catch (cause) {
      const refusal = refusalOf(cause)
      // A visitor who has to sign in again stays on this page.
      if (refusal === undefined || !store.token) throw cause
      await showMessage(refusal || '该订单无法支付')
    }
    await toAllOrders()
  }
  // A retry during a payment would find the order paid, and leave before the payment has ended.
  const { data: bill, error, load } = useRequest(askOrLeave, { mayRetry: (): boolean => !bill.value })

  const refresh = async () => void (query && !sending.value && (await load()))
  onShow(() => (store.token ? refresh() : void $goLogin()))
  // The visitor may have paid before the page was reloaded.
  useBookedPayments(
    () => (bill.value && !sending.value ? [bill.value] : []),
    () => mayBePaid(number),
    refresh,
  )

  const picked = ref<string>()
  /** The payment method that the visitor has chosen if it is still offered, otherwise the default. */
  const method = computed(
    () =>
      bill.value && (bill.value.payWays.find((one) => one.payChannel === picked.value) ?? defaultMethod(bill.value)),
  )
  const payChannel = computed({ get: () => method.value?.payChannel, set: (channel) => (picked.value = channel) })
  const disabled = computed(() => !bill.value || !method.value || isShort(bill.value, method.value))

  /* ---------- paying ---------- */

  /** Whether the outcome of the last payment is unknown. */
  let isOutcomeUnknown = false

  const isSurelyUnpaid = useUnpaidCheck()
  const tellUnclear = useUnclearPayment()

  const confirmPay = () =>
    submit(async () => {
      const { totalFee } = bill.value!
      const { payChannel: channel } = method.value!
      const now = await askOrLeave()
      if (!now || !(await isSurelyUnpaid(number))) return
      // Don't charge a visitor who has left the cashier.
      if (isElsewhere.value) return
      bill.value = now
      if (now.totalFee !== totalFee) return showToast('支付金额有变动，请核对后再支付')
      if (disabled.value || method.value!.payChannel !== channel) return showToast('请重新选择支付方式')
      let outOrderId
      try {
        const begin = () => beginPayment(orderId, method.value!)
        if (channel === BALANCE) {
          // The balance is charged at once, even if the visitor leaves before the response.
          outOrderId = (await payFromBalance(number, begin)).outOrderId
        } else {
          const payment = await begin()
          if (isElsewhere.value) return
          outOrderId = payment.outOrderId
          await requestPayment(payment.unifiedOrderSignRsp!, number)
        }
      } catch (cause) {
        if (cause instanceof PaymentUnavailable) {
          return tellUnavailable(now.payWays.some((one) => one.payChannel !== channel && !isShort(now, one)))
        }
        return checkOutcome(cause)
      }
      isOutcomeUnknown = false
      await afterSuccess(outOrderId)
      if (payType === payTypes.ORDER && channel !== BALANCE) void tellIfCancelled(() => areCancelled(orderId))
    })

  /** Checks whether a payment has really failed, or only its response was lost. */
  async function checkOutcome(cause: unknown) {
    isOutcomeUnknown = cause instanceof RequestFailure
    // A payment reaches the pay service with a short delay.
    if (isOutcomeUnknown) await whileLoading(sleep(MAX_WAIT_MS), '正在确认支付结果…', { mask: true })
    let now
    try {
      now = await askOrLeave()
    } catch {
      isOutcomeUnknown = true
      noteUnknownOutcome(number)
      return tellUnclear()
    }
    if (!now) return
    bill.value = now
    if (isBeingCharged(number)) return tellUnclear()
    await afterFailure(refusalOf(cause) || '支付失败')
  }

  /* ---------- leaving ---------- */

  const { sending: isClosing, submit: submitClosing } = useSubmit()

  /** Closes the cashier. Cancels an unpaid parking fee first, unless a payment for it may still arrive. */
  const close = () =>
    submitClosing(async () => {
      if (payType === payTypes.PARKING && parkOrderId && !sending.value && !isOutcomeUnknown && !mayBePaid(number)) {
        const cancelled = cancelParkingOrder(parkOrderId).catch(() => {})
        await whileLoading(Promise.race([cancelled, sleep(MAX_WAIT_MS)]), '取消中', { mask: true })
      }
      await toOrder()
    })
  onBack(() => (void close(), true))

  return { query, bill, error, refresh, payChannel, disabled, sending, isClosing, confirmPay, close }
}
