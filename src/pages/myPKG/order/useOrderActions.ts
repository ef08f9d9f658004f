import { onScopeDispose, ref } from 'vue'
import { orderStates, productKinds } from '@/components/shop/orderDictionary'
import { open } from '@/kit/nav'
import { useBlockBackBriefly, useClose } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { sleep } from '@/kit/turns'
import { showDialog, showToast, whileLoading } from '@/kit/ui'
import { hasBusinessViews, openBusinessView } from '@/kit/wechat'
import { destinationDate, destinationTime } from '@/utils/dates'
import { useSubmit } from '@/utils/forms/useSubmit'
import { $jumpMp } from '@/utils/globalMethods/miniProgram'
import { whileHere } from '@/utils/globalMethods/pages'
import { cashierUrl } from '@/utils/orders/payment'
import type { CashierQuery } from '@/utils/orders/payment'
import { usePlacedOrder } from '@/utils/orders/usePlacedOrder'
import { RequestFailure } from '@/utils/requests/http'
import { refusalOf, tellFailure } from '@/utils/requests/tellFailure'
import { buildStates, confirmReceipt, fetchBuiltOrder, fetchTrade, settleFreeOrder, withdrawRefund } from './api'
import type { BuiltOrder } from './api'
import { noteRequest } from './refunds'

/** The fields on which the question before a refund depends. */
export interface RefundableOrder {
  orderId: string
  /** A value of `productKinds`, perhaps as a number. */
  businessTypeId: number | string
  /** A value of `orderStates`, perhaps as a string. */
  status: number | string
  /** 2: the scenic area has to agree. */
  returnSet?: number | string | null
}

const ASK_AGAIN_MS = 500
const MAX_RETRIES = 60
export const ORDERS = '/pages/myPKG/order/main'
export const UNPAID_ORDERS = `${ORDERS}?tab=1`

/** The actions for the platform's orders that are shared by the checkouts, the list and the detail page. */
export function useOrderActions() {
  /** A placed order is being built or handed over to the cashier. Disables the button. */
  const isLoading = ref(false)
  /** A placed order is being built. A visitor who leaves now hasn't seen the outcome. */
  const isBuilding = ref(false)
  const { submit } = useSubmit()
  const leave = useClose()
  const { toCashier } = usePlacedOrder()

  /* ---------- paying ---------- */

  let closed = false
  onScopeDispose(() => (closed = true))

  /** Polls a placed order until the back end has built it, or can't. Stops after a while, or if the page is closed. */
  async function untilBuilt<T extends BuiltOrder | undefined>(ask: () => Promise<T>): Promise<T> {
    let order = await ask()
    for (let retries = 0; Number(order?.flag ?? 0) === buildStates.PENDING && retries < MAX_RETRIES; retries++) {
      await sleep(ASK_AGAIN_MS)
      if (closed) break
      order = await ask()
    }
    return order
  }

  /** `undefined` if the network fails: the next request may get through. */
  const askBuilt = (orderId: string) =>
    fetchBuiltOrder(orderId).catch((error) => {
      if (error instanceof RequestFailure) return undefined
      throw error
    })

  /**
   * Pays an order that was just placed, once the back end has built it. Resolves with "failed" if it couldn't: only
   * then is there no order, and another one may be placed. Resolves with "left" if the page was closed before that was
   * known.
   */
  async function orderPay(placed: { orderId: string; discountOrder?: string }): Promise<'failed' | 'left' | void> {
    const { orderId, discountOrder = '' } = placed
    isLoading.value = isBuilding.value = true
    try {
      const order = await untilBuilt(() => askBuilt(orderId))
      if (closed) return 'left'
      isBuilding.value = false
      const flag = Number(order?.flag ?? 0)
      if (flag === buildStates.READY && order?.noPayment) return await onSuccess(orderId)
      if (flag === buildStates.READY) {
        const { payParentNo } = order!
        const url = cashierUrl({ orderId: payParentNo ?? '', discountOrder, redirectUrl: UNPAID_ORDERS })
        return void toCashier({ url, isLast: true })
      }
      // The order exists: a visitor who placed it again would have it twice.
      if (flag === buildStates.PENDING) {
        showToast(order ? '订单正在处理中，请稍后在此支付' : '网络不给力，请到订单中继续支付')
        return await leave(UNPAID_ORDERS)
      }
      showToast(order?.message || '下单失败，请重试')
      return flag === buildStates.FAILED ? 'failed' : undefined
    } catch (error) {
      tellFailure(error)
    } finally {
      isLoading.value = isBuilding.value = false
    }
  }

  /** Settles an order that costs nothing, and then shows its success. If that fails, the order remains unpaid. */
  async function onSuccess(orderId: string, otherwise: () => unknown = () => leave(UNPAID_ORDERS)) {
    try {
      await settleFreeOrder(orderId)
    } catch (error) {
      tellFailure(error)
      return void (await otherwise())
    }
    await leave(withQuery('/pages/myPKG/order/pay-success', { orderId }))
  }

  /** Opens the platform's cashier. */
  const $$toPay = (query: CashierQuery) => void $jumpMp({ url: cashierUrl(query) })

  /* ---------- after paying ---------- */

  async function refund({ orderId, businessTypeId, status, returnSet }: RefundableOrder) {
    const needsArea = Number(returnSet) === 2 && `${businessTypeId}` === productKinds.TICKET
    const content = !needsArea
      ? '是否确认退款'
      : Number(status) === orderStates.TICKET_EXPIRED
        ? '该门票已过期，退款是需要景区审核，是否确定退款？'
        : '退款后需要等待景区确定，是否确定退款？'
    if (await confirmed(content)) void open('/pages/myPKG/order/refund', { id: orderId })
  }

  const confirmed = (content: string) => showDialog({ title: '提示', content })
  /** A visitor who leaves earlier would still find the order unchanged in their list. */
  const blockBack = useBlockBackBriefly()

  /**
   * Changes the order, and then calls `done`, so that the page can reload. Does so after a failure, too: the order may
   * have changed on another phone, or although the response was lost.
   */
  const change = (work: () => Promise<unknown>, done: () => void) =>
    submit(async () => {
      try {
        await whileLoading(blockBack(work), undefined, { mask: true })
      } catch (error) {
        if (refusalOf(error) || error instanceof RequestFailure) done()
        throw error
      }
      showToast('操作成功')
      done()
    })

  async function cancelRefund(orderId: string, done: () => void) {
    if (!(await confirmed('您确定要取消退款吗？'))) return
    await change(() => withdrawRefund(orderId).then(() => noteRequest(orderId, false)), done)
  }

  async function received(orderId: string, payNo: string | null | undefined, openDelivery: boolean, done: () => void) {
    if (!(await confirmed('您是否要确认收货？'))) return
    // If the messaging platform handles the delivery, the receipt is confirmed there.
    if (payNo && openDelivery) await submit(() => confirmOnPlatform(orderId))
    else await change(() => confirmReceipt(orderId), done)
  }

  async function confirmOnPlatform(orderId: string) {
    if (!hasBusinessViews()) {
      const content = '当前微信版本过低，无法使用该功能，请升级到最新微信版本后重试。'
      return void showDialog({ title: '提示', content, showCancel: false })
    }
    const trade = await whileHere(fetchTrade({ outSubOrderId: orderId }).then((found) => found ?? null))
    if (trade === undefined) return
    const transaction = trade?.payOrderId
    if (!transaction) return showToast('收货失败', { icon: 'fail', duration: 2000 })
    openBusinessView('weappOrderConfirm', { transaction_id: transaction, merchant_trade_no: orderId })
  }

  return { isLoading, isBuilding, untilBuilt, orderPay, onSuccess, $$toPay, refund, cancelRefund, received }
}

/** Whether the last day for something is over at the destination. */
export const isOverTime = (date: string | null | undefined): boolean =>
  destinationTime(date ?? '') < destinationTime(destinationDate())
