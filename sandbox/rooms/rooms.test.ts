import { beforeEach, expect, it } from 'vitest'
import type { ReservationRequest } from '@/pages/hotelPKG/booking/requests'
import { resetState } from '../server/state'
import { day, visitors } from '../world'
import { bookRoom, checkStay, findRoomOrder, refundRoom, roomOrders } from './orders'

const visitor = visitors()[0]!
const stay = (rmNum: number, more: Partial<ReservationRequest['bookOrderInfoRQ']> = {}): ReservationRequest => ({
  hotelGroupCode: 'G',
  hotelCode: 'VH2001',
  otaChannel: 'WECHAT',
  operationType: 'Book',
  productCode: 'VH2001-VIEW-DT',
  bookOrderInfoRQ: {
    arr: `${day(1)} 18:00:00`,
    dep: `${day(3)} 12:00:00`,
    rmNum,
    adult: rmNum,
    rsvMan: '林疏桐',
    mobile: '13800001001',
    guests: Array.from({ length: rmNum }, () => ({ name: '林疏桐' })),
    ...more,
  },
})
beforeEach(resetState)

it('sells no room twice, and puts the rooms of a cancelled order back on sale', () => {
  const number = bookRoom(stay(2), visitor)
  expect(checkStay(stay(1))).toMatchObject({ isBookAble: 1 })
  roomOrders(visitor)[0]!.cancel()
  expect(findRoomOrder(number).record.sta).toBe('X')
  expect(checkStay(stay(2))).toMatchObject({ isBookAble: 0 })
})

it('deducts coupons from the price, but accepts no more of them than the rate allows', () => {
  const codes = ['RM60-1', 'RM60-2', 'RM12-1'].map((code) => `701001-${code}`).join(';')
  const number = bookRoom(stay(2, { couponDetailCodes: codes }), visitor)
  const { rateSum, payRate, couponValue } = findRoomOrder(number).record
  expect(couponValue).toBe(132.5)
  expect(payRate).toBe(Number(rateSum) - 132.5)
  roomOrders(visitor)[0]!.cancel()
  const one = { ...stay(1, { couponDetailCodes: codes }) }
  expect(() => bookRoom(one, visitor)).toThrow('最多使用2张')
})

it('has orders in every state, and refunds an order only once', () => {
  const states = roomOrders(visitor).map(({ summary }) => summary.orderStatus)
  expect(new Set(states)).toEqual(new Set([1, 2, 3, 4, 5, 6, 7, 9, 11]))
  const order = findRoomOrder('MR20001011')
  expect(refundRoom(order).resultCode).toBe('0')
  expect(refundRoom(order).resultCode).toBe('1')
  expect(order.money).toEqual([order.record.payRate, -Number(order.record.payRate)])
})

it('refuses to cancel a stay if its rate can’t be cancelled, whenever the stay begins', () => {
  const number = bookRoom({ ...stay(1), productCode: 'VH2001-STD-NC' }, visitor)
  roomOrders(visitor)[0]!.pay()
  expect(refundRoom(findRoomOrder(number)).resultMsg).toBe('该订单不可取消')
})
