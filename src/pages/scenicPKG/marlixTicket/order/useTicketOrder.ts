import { computed, watch } from 'vue'
import { isBeingBooked } from '@/utils/orders/payment'
import { recordOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchTicket, fetchTicketCommon } from '../api'
import { fetchInvoice, fetchInvoiceState, fetchOrderOptions, fetchPointCards, invoiceStates } from '../orderApi'
import type { OrderInvoice } from '../orderApi'
import { useSecondsToPay } from '../useSecondsToPay'
import { fetchAndKeep, keptOrder } from './keptOrders'
import { hasPoints, isUnpaid } from './texts'

/** Loads an order with everything that its page shows. `load` reloads it. */
export function useTicketOrder(orderCode: string) {
  const ask = () => fetchAndKeep(orderCode)
  const { data: order, error, load: loadOrder } = useRequest(ask)
  const kept = keptOrder(orderCode)
  order.value = kept
  /**
   * The order shown was saved on an earlier visit: its codes work at the gate, but the page offers no actions for it.
   */
  const isKept = computed(() => Boolean(kept) && order.value === kept)
  /** Reloads the order: it may have been paid, used or cancelled elsewhere, or by a request whose response was lost. */
  const fresh = async () => (order.value = await ask())
  const { data: options, load: loadOptions } = useRequest(fetchOrderOptions)

  /* ---------- the time to pay ---------- */

  const countTime = useSecondsToPay(
    () => order.value,
    (now) => (isUnpaid(now) ? now.leftTimeSeconds : 0),
    loadOrder,
  )

  /* ---------- what was bought ---------- */

  const goodsCode = () => order.value?.ticketOrdersList?.[0]?.goodsCode
  const { data: ticket } = useAnswer(goodsCode, (productCode) => fetchTicket({ productCode }))
  const { data: common } = useAnswer(goodsCode, (productCode) => fetchTicketCommon(productCode))
  const orderPayRule = computed(() => {
    const { bookingNotice, queryTickets } = ticket.value ?? {}
    return bookingNotice || queryTickets?.bookingNotice || queryTickets?.introduction || ''
  })
  const points = useAnswer(
    () => (order.value && hasPoints(order.value) ? order.value : undefined),
    ({ mainOrderCode }) => fetchPointCards(mainOrderCode),
  )

  /* ---------- the invoice ---------- */

  const { data: invoiceState, load: loadInvoiceState } = useRequest(() => fetchInvoiceState(orderCode))
  const { data: issued, load: loadIssued } = useRequest(() => fetchInvoice(orderCode))
  const hasInvoice = () => invoiceState.value?.invoiceSta === invoiceStates.ISSUED
  watch(invoiceState, () => hasInvoice() && loadIssued())
  const invoice = computed(() => ({ ...invoiceState.value, ...(hasInvoice() && issued.value) }))

  /** Returns the invoice itself, and reloads it if it is missing. */
  async function findInvoice(): Promise<OrderInvoice> {
    if (!issued.value?.orderInvoice) issued.value = await fetchInvoice(orderCode)
    const found = recordOf(issued.value?.orderInvoice)
    if (!found) throw new Refusal('没有找到发票信息，请稍后再试')
    return found
  }

  async function load(): Promise<void> {
    await Promise.all([loadOrder(), options.value ?? loadOptions(), loadInvoiceState()])
  }

  return {
    order,
    isKept,
    error,
    load,
    fresh,
    options,
    loadOptions,
    isBeingBooked: computed(() => Boolean(order.value && isUnpaid(order.value)) && isBeingBooked(orderCode)),
    countTime,
    common,
    orderPayRule,
    points,
    invoice,
    findInvoice,
  }
}
