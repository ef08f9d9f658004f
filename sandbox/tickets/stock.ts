import { refuse, state } from '../server'
import { day, findScenicArea, priceOn, stockOn, tickets, type Ticket } from '../world'

/** The price and the stock of tickets on each day. Sold tickets are taken from the stock until they are returned. */

/** The tickets of a product or of its goods, by code. Combinations of specifications share their product's stock. */
export const findTickets = (code: string): Ticket[] =>
  tickets.filter(
    ({ productCode, goodsCode }) => code === productCode || code === goodsCode || code.startsWith(`${productCode}-`),
  )

export const findTicket = (code: string): Ticket => findTickets(code)[0] ?? refuse('该产品已下架')

/** A part of a day: a slot, a seat area, or both. */
export interface Part {
  slot?: string
  seats?: string
}

/** How many were sold, by goods, day, slot and seat area. */
const sold = state<Record<string, number>>('soldTickets', () => ({}))

/** Tickets for a period cost the same every day. */
export const ticketPrice = ({ price, period }: Ticket, date: string, usual = price) =>
  period ? usual : priceOn(date, usual)

export function isClosed(ticket: Ticket, date: string): boolean {
  const area = findScenicArea(ticket.scenicId)
  const museumMonday = area?.typeId === '02' && new Date(date).getUTCDay() === 1
  return Boolean(area?.closed) || museumMonday
}

/** The smallest parts of a day that have a stock of their own. */
function cells(ticket: Ticket, { slot, seats }: Part): Required<Part>[] {
  const slots = (ticket.slots ?? [{ code: '' }]).filter(({ code }) => !slot || code === slot)
  const areas = Object.keys(ticket.seats ?? { '': 0 }).filter((name) => !seats || name === seats)
  return slots.flatMap(({ code }) => areas.map((name) => ({ slot: code, seats: name })))
}

const keyOf = (ticket: Ticket, date: string, cell: Required<Part>) =>
  [ticket.goodsCode, date, cell.slot, cell.seats].join('|')

function leftIn(ticket: Ticket, date: string, cell: Required<Part>): number {
  const last = ticket.slots?.[ticket.slots.length - 1]
  // Tomorrow's last slot is always sold out, so that there is one to try.
  if (last && cell.slot === last.code && date === day(1)) return 0
  const usual = ticket.seats?.[cell.seats] ?? Math.ceil(ticket.perDay / (ticket.slots?.length ?? 1))
  const stock = stockOn(date, ticket.goodsCode + cell.slot, usual)
  return Math.max(0, stock - (sold.value[keyOf(ticket, date, cell)] ?? 0))
}

/** How many are left on a day, or in a part of it. */
export function ticketsLeft(ticket: Ticket, date: string, part: Part = {}): number {
  if (isClosed(ticket, date)) return 0
  return cells(ticket, part).reduce((sum, cell) => sum + leftIn(ticket, date, cell), 0)
}

/** Sells tickets, or refuses if there aren't enough. */
export function takeTickets(ticket: Ticket, date: string, quantity: number, part: Part = {}): void {
  const cell = cells(ticket, part).find((one) => leftIn(ticket, date, one) >= quantity)
  if (isClosed(ticket, date) || !cell) return refuse(`${ticket.name}余票不足，请重新选择`)
  const key = keyOf(ticket, date, cell)
  sold.value[key] = (sold.value[key] ?? 0) + quantity
}

/** Puts tickets of a cancelled order on sale again. */
export function returnTickets(ticket: Ticket, date: string, quantity: number, part: Part = {}): void {
  for (const cell of cells(ticket, part)) {
    const key = keyOf(ticket, date, cell)
    const back = Math.min(quantity, sold.value[key] ?? 0)
    sold.value[key] = (sold.value[key] ?? 0) - back
    quantity -= back
  }
}
