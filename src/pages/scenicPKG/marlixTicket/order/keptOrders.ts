import { getStorage, setStorage } from '@/kit/storage'
import type { TicketOrder, TicketOrderLine } from '../types'
import { isPaid } from './texts'

/**
 * A gate in the mountains may have no network, but the visitor needs the code there. So the phone keeps the orders that
 * can still be used, without the numbers of phones and identity papers. They go with the visitor's session.
 */
const KEY = 'keptTickets'
const MOST = 10

const read = () => getStorage<TicketOrder[]>(KEY) ?? []

export const keptOrder = (orderCode: string): TicketOrder | undefined =>
  read().find(({ mainOrderCode }) => mainOrderCode === orderCode)

const withoutNumbers = (line: TicketOrderLine): TicketOrderLine => ({
  ...line,
  credentials: line.credentials?.map((holder) => ({ ...holder, certificateNo: '', mobile: '' })),
})

export function keepOrder(order: TicketOrder): void {
  const others = read().filter(({ mainOrderCode }) => mainOrderCode !== order.mainOrderCode)
  const usable = isPaid(order) && ['R', 'I'].includes(order.sta)
  const kept = { ...order, linkMobile: '', ticketOrders: order.ticketOrders?.map(withoutNumbers) }
  setStorage(KEY, usable ? [kept, ...others].slice(0, MOST) : others)
}
