// @vitest-environment node
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { visitors } from '../server'
import { resetState } from '../server/state'
import { day } from '../world'
import { couponsOf } from './coupons'
import { pointCards, useTickets } from './gate'
import { book, findOrder, openTickets, pay } from './orders'
import { findProduct } from './records'
import { cancel, sendBack } from './refunds'
import { findTicket, ticketsLeft } from './stock'
import { placeTickets, ticketRequest, tomorrow } from './testing'

beforeEach(() => resetState())
afterEach(() => void vi.useRealTimers())

const member = () => visitors.value[0]!
it('sells two named tickets with a coupon, and refunds one at the price that was paid for it', () => {
  const couponNo = couponsOf(member().member!.memberId).find(({ couponCode }) => couponCode === 'TK10')!.couponNo
  const before = ticketsLeft(findTicket('YYS-A'), tomorrow)
  const order = placeTickets('YYS-A', 2, { couponNo })
  const { record, money } = order
  const total = 2 * findProduct('YYS-A', tomorrow).realPrice - 10
  expect([record.totalPrice, record.leftTimeSeconds]).toEqual([total, 900])
  expect(ticketsLeft(findTicket('YYS-A'), tomorrow)).toBe(before - 2)

  pay(record.mainOrderCode)
  expect(() => pay(record.mainOrderCode)).toThrow('已支付')
  const [{ line, voucher }] = openTickets(record) as [ReturnType<typeof openTickets>[0]]
  const one = { rsvSrcNo: line.rsvSrcNo!, cancelNum: 1, barcodes: [voucher.barcode!], ticketGuestList: [] }
  sendBack(order, [one])
  expect(() => sendBack(order, [one])).toThrow('超过可退数量')
  expect([money, record.paySta, record.sta]).toEqual([[total, -total / 2], '7', 'R'])
  expect(ticketsLeft(findTicket('YYS-A'), tomorrow)).toBe(before - 1)
})

it('takes nothing if it refuses an order, and returns everything if an order isn’t paid in time', () => {
  const { memberId } = member().member!
  const ticket = findTicket('SQGZ-X')
  const all = () => [ticketsLeft(ticket, tomorrow), couponsOf(memberId).length]
  const before = all()
  const couponNo = `${memberId}-TK20`
  const seats = (quantity: number) => {
    const asked = ticketRequest('SQGZ-X', quantity, { couponNo })
    asked.ticketOrders[0]!.subAreaName = '楼上雅座'
    return asked
  }
  expect(() => book(seats(7), member())).toThrow('最多购买6张')
  expect(() => book({ ...seats(2), occDate: day(20) }, member())).toThrow('不可预订')
  expect(() => book(ticketRequest('SQGZ-X', 2), member())).toThrow('请选择座位')
  // The first line is available, the second isn't.
  const twice = seats(1)
  twice.ticketOrders.push({ ...twice.ticketOrders[0]!, timeSlot: 'T2;第二场;21:00;22:00' })
  expect(() => book(twice, member())).toThrow('余票不足')
  expect(all()).toEqual(before)

  const order = findOrder(book(seats(2), member()))
  expect(all()).toEqual([before[0]! - 2, before[1]! - 1])
  vi.useFakeTimers({ now: Date.now() + 15 * 60_000 })
  expect(findOrder(order.record.mainOrderCode).record.sta).toBe('X')
  expect(() => pay(order.record.mainOrderCode)).toThrow('已取消')
  // If the test runs late in the evening, the faked time is on the next day.
  vi.useRealTimers()
  expect(all()).toEqual(before)
})

it('refunds an order by the rule of its ticket, after a while', () => {
  const order = placeTickets('LXXG-PA', 2)
  const { record, money } = order
  pay(record.mainOrderCode)
  cancel(order)
  // Less than a day in advance half of it is kept, less than two days in advance a fifth.
  expect([50, 80]).toContain(Math.round((-100 * money[1]!) / money[0]!))
  expect([record.sta, record.paySta]).toEqual(['C', '4'])
  vi.useFakeTimers({ now: Date.now() + 60_000 })
  expect(findOrder(record.mainOrderCode).record).toMatchObject({ sta: 'X', paySta: '5' })
})

it('admits each ticket once, and takes points from a card until too few are left', () => {
  const { record } = placeTickets('SQGZ-Y', 2)
  const [first] = openTickets(record)
  expect(() => useTickets(first!.voucher.ticketInnerNo!)).toThrow('不可使用')
  pay(record.mainOrderCode)
  expect(useTickets(first!.voucher.ticketInnerNo!).sta).toBe('I')
  expect(() => useTickets(first!.voucher.ticketInnerNo!)).toThrow('已使用')
  expect(useTickets(record.assistCheckNo!).sta).toBe('O')

  const card = placeTickets('SQGZ-P', 1)
  pay(card.record.mainOrderCode)
  const visit = (name: string) => useTickets(card.record.assistCheckNo!, name).sta
  expect([visit('蓝染坊'), visit('蓝染坊')]).toEqual(['I', 'I'])
  expect(() => visit('傩面彩绘')).toThrow('剩余点数不足')
  expect(visit('古法榨油坊')).toBe('O')
  expect(pointCards(card)[0]).toMatchObject({ point: 10, usePoint: 10, sta: 'O' })
})
