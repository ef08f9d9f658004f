import { fetchNewestMxOrders } from '@/utils/marlix/orders'
import type { OrderKind, PlacedOrder } from '@/utils/orders/useOrderPlacing'
import { dayOf } from '../order/texts'
import { fetchTicketOrder } from '../orderApi'
import type { BookedTicket, TicketOrderRequest } from '../types'
import { bookOrder } from './api'

interface TicketFacts {
  occDate: string
  /** How many of each product, by its code. */
  counts: Record<string, number>
}

interface PlacedTickets extends PlacedOrder {
  occDate: string
  booked: BookedTicket[]
}

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

/** The vendor names a product in either of these fields, or in none. */
function countOf(counts: TicketFacts['counts'], { productCode, goodsCode }: Partial<BookedTicket>): number {
  if (!productCode && !goodsCode) return Infinity
  return counts[productCode ?? ''] ?? counts[goodsCode ?? ''] ?? 0
}

/** How ticket orders are placed at the vendor, and found again if the response is lost. */
export const ticketOrders: OrderKind<TicketOrderRequest, TicketFacts, PlacedTickets> = {
  send: bookOrder,
  relayed: true,
  factsOf({ occDate, ticketOrders: lines }) {
    const counts: TicketFacts['counts'] = {}
    for (const { productCode, quantity } of lines) counts[productCode] = (counts[productCode] ?? 0) + quantity
    return { occDate, counts }
  },
  fetchNewest: (isKnown) =>
    fetchNewestMxOrders('ticket', isKnown, async ({ orderNo }) => {
      const { createDatetime, occDate, ticketOrdersList } = await fetchTicketOrder(orderNo)
      return { orderNo, placedAt: createDatetime, occDate, booked: ticketOrdersList ?? [] }
    }),
  isSame: ({ occDate, booked }, { occDate: date, counts }) =>
    dayOf({ occDate }) === date &&
    sum(booked.map(({ quantity }) => quantity)) === sum(Object.values(counts)) &&
    booked.every((ticket) => ticket.quantity <= countOf(counts, ticket)),
}
