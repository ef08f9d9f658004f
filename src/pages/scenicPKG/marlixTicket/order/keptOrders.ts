import { bookingStates } from '@/utils/marlix/codes'
import { keptOrders } from '@/utils/orders/keptOrders'
import { isBeingBooked } from '@/utils/orders/payment'
import { listOf } from '@/utils/requests/oddAnswers'
import { vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { fetchTicketOrder } from '../orderApi'
import type { TicketOrder, TicketOrderLine } from '../types'
import { cancelIfOver, datesText, isPaid } from './texts'

const withoutNumbers = (line: TicketOrderLine): TicketOrderLine => ({
  ...line,
  credentials: line.credentials?.map((holder) => ({ ...holder, certificateNo: '', mobile: '' })),
})

/** Ticket orders on the phone, for gates without a network. */
const kept = keptOrders<TicketOrder>('keptTickets', {
  numberOf: ({ mainOrderCode }) => mainOrderCode,
  linkOf({ mainOrderCode: orderNo, hotelCode, ticketOrders }) {
    const lines = listOf(ticketOrders)
    const [first] = lines
    const holders = lines.flatMap(({ credentials }) => listOf(credentials).map(({ name }) => name))
    return {
      name: first?.goodsName,
      details: first && [datesText(first), first.timeFrameDesc, ...holders].filter(Boolean).join(' '),
      url: vendorOrderUrl({ type: 'ticket', orderNo, hotelCode }),
    }
  },
  isUsable: (order) => isPaid(order) && (order.sta === bookingStates.READY || order.sta === bookingStates.IN_USE),
  withoutContacts: (order) => ({
    ...order,
    linkMobile: '',
    ticketOrders: order.ticketOrders?.map(withoutNumbers),
  }),
})
export const keptOrder = kept.find
export const keepOrder = kept.keep

/** Loads an order, and saves it on the phone while its codes can be used. */
export const fetchAndKeep = (orderCode: string): Promise<TicketOrder> =>
  kept.keepResponse(fetchTicketOrder(orderCode).then((order) => cancelIfOver(order, isBeingBooked(orderCode))))
