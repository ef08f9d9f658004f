import { open } from '@/kit/nav'
import { useBlockBackBriefly, useCovered, useDialog, useWhileLoading } from '@/kit/page'
import { showToast } from '@/kit/ui'
import type { DialogOptions } from '@/kit/ui'
import { serverNow } from '../dates'
import { $jumpMp } from '../globalMethods/miniProgram'
import { $toast } from '../globalMethods/messages'
import { whileHere } from '../globalMethods/pages'
import { $goHotelDetail } from '../globalMethods/products'
import { dropKept } from '../orders/keptOrders'
import { RequestFailure } from '../requests/http'
import { recoverIfLost } from '../requests/lostAnswers'
import { mayBePaid } from '../orders/payment'
import { useSubmit } from '../forms/useSubmit'
import { useUnpaidCheck } from '../orders/useUnpaidCheck'
import { cancelOrder, fetchPayable } from './orders'
import type { MxOrderSummary } from './orders'
import { isOverdue, isPaid, needsRefund, vendorCashier, vendorOrderUrl, vendorRefundUrl } from './vendorOrder'
import type { VendorOrderRecord, VendorOrderType } from './vendorOrder'

/** An order, as in the list of all orders or on its own page. */
export interface MxOrder {
  channel: VendorOrderType
  orderNo?: string | null
  /** Rooms and packages may have only this number. */
  crsNo?: string | null
  /** The id of a shop order. */
  orderId?: string | number | null
  /** "2" in either field means paid. */
  paySta?: string | number | null
  payStatus?: string | number | null
  hotelCode?: string | null
  hotelGroupCode?: string | null
  /** The name of what is reviewed. */
  descript?: string | null
  hotelDescript?: string | null
  title?: string | null
}

/** The number under which an order is paid, cancelled and shown. */
export const numberOf = ({ channel, orderId, orderNo, crsNo }: MxOrder | MxOrderSummary): string =>
  `${(channel === 'shop' ? orderId : orderNo || crsNo) ?? ''}`

const placeOf = (order: MxOrder) => ({
  type: order.channel,
  id: order.orderId,
  orderNo: numberOf(order),
  hotelCode: order.hotelCode ?? '',
})

const askNow = (order: MxOrder) => fetchPayable(order.channel, numberOf(order), order.hotelCode ?? '')

function openRefund(order: MxOrder): void {
  void open(vendorRefundUrl(placeOf(order)))
}

const usualQuestion = ({ channel }: MxOrder): DialogOptions => ({
  title: '提示',
  content: '确认取消订单吗?',
  ...(channel === 'shop' ? { confirmText: '确认' } : { cancelText: '不想取消', confirmText: '确认取消' }),
})

/**
 * What members can do with an order of any kind at the vendor. `done` runs whenever the order has changed, so that the
 * page can reload. The order is reloaded before it is cancelled, as it may have been paid elsewhere.
 */
export function useMxOrderActions() {
  const { sending, submit } = useSubmit()
  /**
   * The dialog is open. This doesn't count as `sending`, so that an order whose time to pay runs out can still be
   * cancelled.
   */
  let asking = false

  const ask = useDialog()
  const whileLoading = useWhileLoading()
  const isUnpaid = useUnpaidCheck()
  const covered = useCovered()
  /** A visitor who leaves earlier would still find the order unpaid in their list. */
  const blockBack = useBlockBackBriefly()

  /** Opens the vendor's cashier. Afterwards the order's page replaces this one, or `callback` runs. */
  const $$toPay = (order: MxOrder, callback?: () => void) =>
    submit(async () => {
      if (mayBePaid(numberOf(order))) {
        const now = await whileHere(askNow(order))
        if (!now) return
        if (now.paid || now.over) {
          showToast('订单状态已更新')
          return callback ? callback() : void open(vendorOrderUrl(placeOf(order)))
        }
        if (!(await isUnpaid(numberOf(order)))) return
      }
      await $jumpMp({ ...vendorCashier(placeOf(order)), callback })
    })

  async function cancelNow(order: MxOrder, done?: () => unknown) {
    const { channel: type, orderId: id, orderNo, hotelCode, hotelGroupCode } = order
    const record: VendorOrderRecord = { id, orderNo, hotelCode, hotelGroupCode }
    const cancelling = blockBack(() =>
      recoverIfLost(
        () => cancelOrder({ type, number: numberOf(order), record }),
        async () => (await askNow(order)).over || undefined,
      ),
    )
    try {
      await whileLoading(cancelling, type === 'shop' ? '提交中' : '取消中', { mask: true })
    } catch (error) {
      // The order may have been cancelled although the response was lost.
      if (error instanceof RequestFailure) done?.()
      throw error
    }
    // Delete the saved codes: an order that cost nothing has some as well.
    dropKept(vendorOrderUrl(placeOf(order)))
    // Reload while the message is shown: until then, the order still looks unpaid.
    done?.()
    if (type === 'shop') await $toast('提交成功', 'success')
    else showToast(type === 'ticket' ? '已发起订单取消，后台审核中，请耐心等待' : '取消成功')
  }

  /**
   * Cancels an unpaid order if the visitor agrees, and opens the refund of a paid one. A page may pass its own
   * `question` and `toRefund`.
   */
  async function $$cancelOrder(
    order: MxOrder,
    done?: () => unknown,
    { toRefund = () => openRefund(order), question = usualQuestion(order) } = {},
  ) {
    if (sending.value || asking) return
    if (isPaid(order)) return toRefund()
    asking = true
    const agreed = await ask(question)
    asking = false
    if (!agreed) return
    await submit(async () => {
      const checking = blockBack(() => askNow(order))
      const now = await whileLoading(checking, '取消中', { mask: true })
      if (needsRefund(now)) {
        showToast('订单已支付，如需取消请申请退款')
        return covered.value ? done?.() : toRefund()
      }
      if (now.over) {
        showToast('订单状态已更新')
        done?.()
      } else if (await isUnpaid(numberOf(order))) await cancelNow(order, done)
    })
  }

  /**
   * Cancels an order that wasn't paid in time, without asking. Does nothing while another page or app is in front, as
   * the visitor may be paying there.
   */
  const $$cancelOrderNew = (order: MxOrder, done?: () => unknown) =>
    submit(async () => {
      if (covered.value || document.visibilityState === 'hidden') return
      const now = await askNow(order)
      if (now.paid || now.over) done?.()
      else if (isOverdue(now, serverNow()) && !mayBePaid(numberOf(order))) await cancelNow(order, done)
    })

  /** Opens the order's hotel. */
  const $$bookAgain = ({ hotelCode, hotelGroupCode }: MxOrder) =>
    $goHotelDetail({ code: hotelCode ?? '', hotelGroupCode: hotelGroupCode ?? '' })

  /** Opens the form for a review. */
  async function $$goCommen(order: MxOrder) {
    if (order.channel === 'ticket') {
      return submit(async () => {
        const now = await whileHere(askNow(order))
        if (now) reviewTickets(now.record)
      })
    }
    const { hotelCode, descript, hotelDescript, title, orderNo, crsNo } = order
    const isShop = order.channel === 'shop'
    void open('/pages/myPKG/evaluate/add', {
      commentSrc: isShop ? 'SHOP' : 'ROOM',
      orderType: isShop ? 'SC' : 'RM',
      hotelCode,
      goodsName: descript || hotelDescript || title,
      goodsId: hotelCode,
      orderNo: orderNo || crsNo,
    })
  }

  return { sending, $$toPay, $$cancelOrder, $$cancelOrderNew, $$bookAgain, $$goCommen }
}

/** Opens the form for a review of an order's tickets. */
export function reviewTickets({ hotelCode, mainOrderCode, ticketOrders, ticketOrdersList }: VendorOrderRecord): void {
  const first = ticketOrders?.[0] ?? ticketOrdersList?.[0]
  void open('/pages/myPKG/evaluate/add', {
    commentSrc: 'TICKET',
    orderType: 'TICKET',
    hotelCode,
    orderNo: mainOrderCode,
    businessType: 'SCENIC',
    businessCode: 'SCENIC',
    goodsName: first?.goodsName,
    goodsId: first?.goodsCode,
  })
}
