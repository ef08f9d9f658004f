import { fetchNewestMxOrders } from '@/utils/marlix/orders'
import type { OrderKind, PlacedOrder } from '@/utils/orders/useOrderPlacing'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { checkPackOrder, fetchPackOrder, savePackOrder } from './api'
import type { PackRequests } from './request'
import type { PackOrder } from './types'

interface PackFacts {
  /** The package's name, as the order doesn't contain its code. */
  name: string
  date: string
  ticketDay: string
}

interface PlacedPack extends PlacedOrder {
  order: PackOrder
}

/** How package orders are placed at the vendor, and found again if the response is lost. */
export const packOrders: OrderKind<PackRequests, PackFacts, PlacedPack> = {
  check: ({ check }) => checkPackOrder(check),
  send: ({ order }) => savePackOrder(order),
  relayed: true,
  factsOf: ({ check, order }) => ({
    name: order.packDesc,
    date: check.fromDate,
    ticketDay: check.ticketUseDay,
  }),
  fetchNewest: (isKnown) =>
    fetchNewestMxOrders('pack', isKnown, async ({ orderNo, crsNo }) => {
      const order = await fetchPackOrder(orderNo || crsNo || '')
      return { orderNo: order.resrvBase.mxRsvNo, placedAt: order.resrvBase.createDatetime, order }
    }),
  /** The vendor's record has the stay, the tickets or both, and perhaps only a part of the package's name. */
  isSame({ order: { resrvBase, resrvBasePms, rsvTicketList } }, { name, date, ticketDay }) {
    const called = textOf(resrvBase.productDesc)
    if (!called.includes(name) && !name.includes(called)) return false
    const dayOf = (time: unknown) => textOf(time).slice(0, 10)
    const arrival = dayOf(resrvBasePms?.arrStr)
    const days = listOf(rsvTicketList).flatMap(({ startDate }) => dayOf(startDate) || [])
    return (!arrival || arrival === date) && (!days.length || days.includes(ticketDay))
  },
}
