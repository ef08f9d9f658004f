import type { TicketOrderRequest } from '@/pages/scenicPKG/marlixTicket/api'
import { visitors } from '../server'
import { day } from '../world'
import { book, findOrder } from './orders'
import { findProduct } from './records'
import { findTicket } from './stock'

/** Orders for unit tests: of the first visitor, for tomorrow, in the ticket's first slot. */

export const tomorrow = day(1)

export function ticketRequest(productCode: string, quantity: number, more: Partial<TicketOrderRequest> = {}) {
  const ticket = findTicket(productCode)
  const slot = ticket.slots?.[0]
  const line = {
    productCode,
    quantity,
    goodsCode: ticket.goodsCode,
    goodsName: ticket.name,
    price: findProduct(productCode, tomorrow).realPrice,
    timeSlot: slot && [slot.code, slot.name, slot.begins, slot.ends].join(';'),
  }
  const holder = (index: number) => ({ name: `游客${index + 1}`, certificateNo: `5299011988041210${10 + index}` })
  const ticketOrders = ticket.realName
    ? Array.from({ length: quantity }, (_, index) => ({ ...line, quantity: 1, credentials: [holder(index)] }))
    : [line]
  const contact = { linkName: '林疏桐', linkMobile: '13800001001' }
  return { occDate: tomorrow, hotelCode: ticket.scenicCode, ...contact, ticketOrders, ...more } as TicketOrderRequest
}

export const placeTickets = (...args: Parameters<typeof ticketRequest>) =>
  findOrder(book(ticketRequest(...args), visitors.value[0]!))
