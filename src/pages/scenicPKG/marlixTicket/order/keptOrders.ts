import { bookingStates } from '@/utils/marlix/codes'
import { keptOrders } from '@/utils/orders/keptOrders'
import { isBeingBooked } from '@/utils/orders/payment'
import { listOf } from '@/utils/requests/oddAnswers'
import { vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { fetchTicketOrder } from '../orderApi'
import type { TicketOrder, TicketOrderLine } from '../types'
import { cancelIfOver, datesText, isPaid } from './texts'

/** Ticket orders on the phone, for gates without a network. */
const kept = keptOrders<TicketOrder>(
  'keptTickets',
  ({ mainOrderCode }) => mainOrderCode,
  ({ mainOrderCode: orderNo, hotelCode, ticketOrders }) => {
    const lines = listOf(ticketOrders)
    const [first] = lines
    const holders = lines.flatMap(({ credentials }) => listOf(credentials).map(({ name }) => name))
    return {
      name: first?.goodsName,
      details: first && [datesText(first), first.timeFrameDesc, ...holders].filter(Boolean).join(' '),
      url: vendorOrderUrl({ type: 'ticket', orderNo, hotelCode }),
    }
  },
)
export const keptOrder = kept.find

const withoutNumbers = (line: TicketOrderLine): TicketOrderLine => ({
  ...line,
  credentials: line.credentials?.map((holder) => ({ ...holder, certificateNo: '', mobile: '' })),
})

export function keepOrder(order: TicketOrder): void {
  const ticketOrders = order.ticketOrders?.map(withoutNumbers)
  const isValid = order.sta === bookingStates.READY || order.sta === bookingStates.IN_USE
  kept.keep({ ...order, linkMobile: '', ticketOrders }, isPaid(order) && isValid)
}

/** Loads an order, and saves it on the phone while its codes can be used. */
export async function fetchAndKeep(orderCode: string): Promise<TicketOrder> {
  const order = cancelIfOver(await fetchTicketOrder(orderCode), isBeingBooked(orderCode))
  keepOrder(order)
  return order
}
