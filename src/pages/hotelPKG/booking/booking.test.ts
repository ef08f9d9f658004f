import { expect, it } from 'vitest'
import type { MemberCoupon, RateTerms } from '../records'
import { arrivalOf, arrivals } from './arrival'
import { bookingNotice, findBookingFault } from './check'
import { bestCoupons, couponLimit, discountOf, dueOf, readPrice, usableCoupons } from './price'

const priceOf = (nights: number[], rooms = 1, terms: RateTerms = {}) =>
  readPrice({
    isBookAble: 0,
    rateSum: nights.reduce((sum, night) => sum + night * rooms, 0),
    mxProductDetailDto: terms,
    everyDayDetails: nights.map((realPrice, index) => ({ rsvDate: `2030-05-0${index + 1}`, realPrice })),
  })
const coupon = (couponType: string, presentValue: number, couponNo = `${couponType}${presentValue}`): MemberCoupon => ({
  couponNo,
  couponType,
  presentValue,
  couponName: '',
})

it.each<[string, number[], number, MemberCoupon[], number[], number]>([
  ['an amount', [300], 1, [coupon('DF', 50)], [50], 250],
  ['an amount above the price of the stay', [30], 1, [coupon('CP', 50)], [30], 0],
  ['an amount with fen', [300.1], 1, [coupon('DF', 12.5)], [12.5], 287.6],
  ['a percentage', [300], 1, [coupon('RF', 0.85)], [45], 255],
  ['a free night', [300], 1, [coupon('FR', 400)], [300], 0],
  ['one coupon for the whole stay', [120, 80], 1, [coupon('DF', 150)], [150], 50],
  ['several, each for a night', [80, 120], 1, [coupon('DF', 100, 'a'), coupon('DF', 100, 'b')], [100, 80], 20],
  ['several in yuan and fen', [100, 100], 1, [coupon('CP', 12.5, 'a'), coupon('CP', 12.5, 'b')], [12.5, 12.5], 175],
  ['several for two rooms', [90], 2, [coupon('DF', 100, 'a'), coupon('DF', 20, 'b')], [90, 20], 70],
  ['an unknown kind', [300], 1, [coupon('XX', 50)], [0], 300],
])('calculates the discount of coupons: %s', (_, nights, rooms, coupons, shares, due) => {
  const price = priceOf(nights, rooms)
  const discount = discountOf(coupons, price, rooms)
  expect([discount.shares, dueOf(price, discount)]).toEqual([shares, due])
})

it.each([
  ['ROOM', 2, 2],
  ['ROOM_NIGHT', 2, 6],
  ['RESRV', 2, 1],
  ['NONE', 2, 0],
  [undefined, 2, 0],
])('applies the coupon rule %s: %i rooms for three nights can use %i coupons', (ticket, rooms, limit) => {
  expect(couponLimit(priceOf([1, 1, 1], rooms, { ticket }), rooms)).toBe(limit)
})

it('offers and chooses only coupons that fit the stay', () => {
  const all = [
    coupon('SC', 1),
    coupon('FR', 200),
    coupon('FR', 500),
    coupon('RF', 0.9),
    coupon('DF', 5),
    coupon('CP', 4),
  ]
  const usable = usableCoupons(all, priceOf([300]))
  const numbers = (chosen: MemberCoupon[]) => chosen.map(({ couponNo }) => couponNo)
  expect(numbers(usable)).toEqual(['FR500', 'RF0.9', 'DF5', 'CP4'])
  expect(numbers(bestCoupons(usable, 3, true))).toEqual(['FR500'])
  expect(numbers(bestCoupons(usable, 3, false))).toEqual(['DF5', 'CP4'])
  expect(numbers(bestCoupons(usable, 0, true))).toEqual([])
})

it.each([
  ['2030-05-01', '15:30', '', '16:00', 2],
  ['2030-05-01', '16:00', '14:00', '17:00', 3],
  ['2030-05-01', '15:30', '次日02:00', '次日02:00', 2],
  ['2030-05-01', '23:00', '', '次日00:00', 10],
  ['2030-05-01', '09:00', '', '14:00', 0],
  ['2030-05-02', '23:30', '', '14:00', 0],
  // The form was opened before midnight.
  ['2030-04-30', '00:20', '次日00:00', '次日01:00', 11],
  ['2030-04-30', '08:00', '', '次日06:00', 17],
])('finds the arrival for a stay from %s, at %s if "%s" was chosen: %s', (startDate, clock, chosen, label, over) => {
  const choices = arrivals(startDate, Date.parse(`2030-05-01T${clock}:00+08:00`))
  const value = choices.find((one) => one.label === chosen)?.value ?? ''
  expect(arrivalOf(choices, value).label).toBe(label)
  expect(choices.filter(({ isOver }) => isOver)).toHaveLength(over)
})

it.each([
  [{ booker: undefined }, '请选择预订人'],
  [{ guests: [] }, '请选择入住人'],
  [{ rooms: 2 }, '请选择入住人'],
  [{ remark: '字'.repeat(51) }, '备注信息最多输入50个字'],
  [{ remark: '字'.repeat(50) }, undefined],
])('finds the first fault of a form with %j', (change, fault) => {
  const draft = { rooms: 1, booker: { name: '林' }, guests: ['林'], remark: '', ...change }
  expect(findBookingFault(draft)).toBe(fault)
})

it.each<[RateTerms, RegExp | undefined]>([
  [{ payMethod: 'PP', prepayHoldTimeMax: 15 }, /在15分钟内完成支付/],
  [{ payMethod: 'CS', prepayHoldTimeMax: 15, prepayTimeLimit: '16:00', arriveTime: '18:00' }, /在15分钟内/],
  [{ payMethod: 'CS', prepayHoldTimeMax: 15, prepayTimeLimit: '18:00:00', arriveTime: '18:00' }, undefined],
  [{ payMethod: 'SCORE' }, /积分兑换/],
  [{ payMethod: 'HOTEL' }, undefined],
])('returns the notice before a booking with the terms %j', (terms, notice) => {
  if (notice) expect(bookingNotice(terms)).toMatch(notice)
  else expect(bookingNotice(terms)).toBeUndefined()
})
