/*
 * Handles ticket orders at the vendor, from booking through cancelling and returns to the invoice.
 * An existing order is looked up with `findOrder`, for the vendor's calls together with the
 * visitor, and the work on it is left to the modules in `tickets/`. Invoices are handled here: the
 * application stores an invoice on the order, and `invoiceState` derives from it what the later
 * calls report.
 */
import type { TicketResponse, TicketOrder, TicketOrderRequest } from '@/pages/scenicPKG/marlixTicket/api'
import type {
  InvoiceState,
  IssuedInvoice,
  OrderInvoice,
  PointCard,
  TicketReturnRequest,
} from '@/pages/scenicPKG/marlixTicket/orderApi'
import type { CancelStep } from '@/utils/marlix/cancelRules'
import { bookingStates } from '@/utils/marlix/codes'
import { credit } from './distribution/promoted'
import { address, refuse, vendor, web } from './server'
import { Refusal } from './server/refuse'
import { feeRate } from './tickets/cancelFee'
import { pointCards, useTickets } from './tickets/gate'
import { book, findOrder, type StoredOrder } from './tickets/orders'
import { cancel, sendBack } from './tickets/refunds'
import invoicePage from './web/invoice.html?raw'

/** Ticket orders at the vendor. `tickets.ts` has the tickets on sale, `vendorPayments.ts` the payments. */

const ISSUING_MS = 10_000

/**
 * The state is worked out from the order and the clock on each call, so no timer has to move it
 * on. An invoice asked for 4 seconds ago gives "2", one asked for 12 seconds ago gives "3".
 */
function invoiceState({ record, invoice }: StoredOrder): InvoiceState {
  // An order with a total of 0 ends here too, so a free order never becomes open to an
  // application.
  if (record.sta !== bookingStates.DONE || !record.totalPrice) return { invoiceSta: 'NI', invoiceStaV2: '' }
  if (!invoice) return { invoiceSta: 'CI', invoiceStaV2: '1' }
  return { invoiceSta: 'HI', invoiceStaV2: Date.now() - invoice.askedAt < ISSUING_MS ? '2' : '3' }
}

export default [
  vendor.post<string, TicketOrderRequest>('/api/hotel/bookOrder.json', ({ params, visitor }) =>
    credit(book(params, visitor), params.ticketOrders[0]!.productCode, params.distributorId, visitor),
  ),
  vendor.post<TicketOrder, { orderCode: string }>(
    '/api/hotel/queryOrder.json',
    ({ params, visitor }) => findOrder(params.orderCode, visitor).record,
  ),

  vendor.get<null, { mainOrderCode: string }>('/api/hotel/cancelOrder.json', ({ params, visitor }) => {
    cancel(findOrder(params.mainOrderCode, visitor))
    return null
  }),
  vendor.post<
    { resultMsg: string },
    { ruleType: string; cancelRules?: CancelStep[] | null; reserveDatetime: string; totalPrice: number }
  >('/api/hotel/cancelRuleRefund', ({ params }) => {
    const { ruleType, cancelRules, reserveDatetime, totalPrice } = params
    // Other kinds of rules have no fee, and a rate of 0 leads to an empty message below.
    const rate = ruleType === 'CC_RULE' ? feeRate({ cancelRules, occDate: reserveDatetime }) : 0
    if (!rate) return { resultMsg: '' }
    // Yuan times percent gives hundredths of a yuan, so rounding before the division leaves whole
    // fen. For 99.5 yuan at 15% that is 1492.5, rounded to 1493, so the fee is 14.93 and the
    // refund 84.57.
    const fee = Math.round(totalPrice * rate) / 100
    // Rounded again, because subtracting decimal fractions can leave a tiny binary remainder that
    // would show in the message.
    const rest = Math.round((totalPrice - fee) * 100) / 100
    return { resultMsg: `现在取消将扣除${rate}%手续费${fee}元，退款${rest}元，是否确认取消？` }
  }),
  vendor.post<TicketResponse<null>, TicketReturnRequest>(
    '/api/hotel/cancel/ticketOrderReturn.json',
    ({ params, visitor }) => {
      try {
        // The lookup stands inside the `try` as well, so a refusal from `findOrder` takes the same
        // form as one from `sendBack`.
        sendBack(findOrder(params.otaRsvNo, visitor), params.ticketList)
        return { resultCode: 0, resultInfo: null }
      } catch (error) {
        // This service sends refusals inside a successful response.
        if (error instanceof Refusal) return { resultCode: 1, resultMessage: error.message }
        // Other errors are real faults and must not look like a refusal to the caller.
        throw error
      }
    },
  ),

  vendor.relay<TicketResponse<PointCard[]>, { mxRsvNo: string }>(
    'MxTicket/queryTicketCanCheckAndCheckedStation',
    ({ params, visitor }) => ({ resultCode: 0, resultInfo: pointCards(findOrder(params.mxRsvNo, visitor)) }),
  ),

  vendor.get<InvoiceState, { orderNo: string }>('/api/invoice/getOrderInvoiceSta.json', ({ params, visitor }) =>
    invoiceState(findOrder(params.orderNo, visitor)),
  ),
  vendor.get<IssuedInvoice, { orderNo: string }>('/api/invoice/getInvoiceOrder.json', ({ params, visitor }) => {
    const order = findOrder(params.orderNo, visitor)
    // The address of the PDF stays empty until the issuing time has passed, though the invoice
    // itself can already be read.
    const issued = invoiceState(order).invoiceStaV2 === '3'
    return {
      orderInvoice: order.invoice ?? refuse('该订单没有发票'),
      eiinvoicePdfUrl: issued ? address(`vendor/static/invoice/${params.orderNo}.pdf`) : '',
    }
  }),

  /** The vendor's own page for invoice applications, and the call to which it sends them. */
  web.get(
    'vendor/member/pagesE/member/chooseInvoice',
    () => new Response(invoicePage, { headers: { 'Content-Type': 'text/html; charset=utf-8' } }),
  ),
  web.post<null, OrderInvoice & { orderCode: string }>('sandbox/invoice', ({ params }) => {
    const { orderCode, ...asked } = params
    const order = findOrder(orderCode)
    // Only "CI" passes, so a second application can't overwrite the first invoice and restart its
    // issuing time.
    if (invoiceState(order).invoiceSta !== 'CI') refuse('该订单不能申请开票')
    // The amount comes from the order, and stands after the spread so that a field sent by the
    // page can't replace it. `askedAt` starts the issuing time that `invoiceState` measures.
    order.invoice = { ...asked, invoiceType: '1', invoiceAmount: order.record.totalPrice, askedAt: Date.now() }
    return null
  }),

  /** For tests, and to try the gate by hand: admits the holder of a code, or takes points at a `place`. */
  web.post<TicketOrder, { code: string; place?: string }>('sandbox/ticketGate', ({ params }) =>
    useTickets(params.code, params.place),
  ),
  /** For tests: sets the seconds left to pay. Returns the payments, and refunds as negative numbers. */
  web.post<number[], { orderCode: string; secondsToPay?: number }>('sandbox/ticketOrder', ({ params }) => {
    const order = findOrder(params.orderCode)
    // The comparison with `undefined` lets 0 through, which makes the time to pay end now. Without
    // the parameter the call only reads the payments.
    if (params.secondsToPay !== undefined) order.payUntil = Date.now() + params.secondsToPay * 1000
    return order.money
  }),
]
