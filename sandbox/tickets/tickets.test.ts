// @vitest-environment node
import { expect, it } from 'vitest'
import { bookable, day, tickets } from '../world'
import { findProduct, slotRecords } from './records'
import { findTicket, returnTickets, takeTickets, ticketsLeft } from './stock'

it('takes sold tickets from the stock until they are returned', () => {
  const ticket = findTicket('SQGZ-X')
  const part = { slot: 'T1', seats: '楼上雅座' }
  const left = () => [ticketsLeft(ticket, day(1), part), ticketsLeft(ticket, day(1))]
  const before = left()
  takeTickets(ticket, day(1), 3, part)
  expect(left()).toEqual(before.map((number) => number - 3))
  expect(() => takeTickets(ticket, day(1), before[0]!, part)).toThrow('余票不足')
  returnTickets(ticket, day(1), 3, part)
  expect(left()).toEqual(before)
})

it('has tickets with codes of their own, and with stock on some day unless their area is closed', () => {
  expect(new Set(tickets.map(({ id }) => id)).size).toBe(tickets.length)
  expect(new Set(tickets.map(({ productCode }) => productCode)).size).toBe(tickets.length)
  const gone = tickets.filter((ticket) => bookable().every((date) => !ticketsLeft(ticket, date)))
  expect(new Set(gone.map(({ scenicId }) => scenicId))).toEqual(new Set(['1011']))
})

it('always has a time slot that is sold out, and one that isn’t', () => {
  const [first, ...others] = slotRecords(findTicket('YYS-R'), day(1)).map(({ saleAmount }) => saleAmount)
  expect(first).toBeGreaterThan(0)
  expect(others.pop()).toBe(0)
})

it('returns a price of its own for each combination of specifications', () => {
  expect(findProduct('XJP-T-1', '2030-06-05').realPrice).toBe(128)
  expect(findProduct('XJP-T-3', '2030-06-05').realPrice).toBe(258)
})
