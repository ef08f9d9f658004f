import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { app, features, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { useStore } from '@/store'
import type { MxUserInfo } from '@/store'
import { isForDesk, isForShops } from '@/utils/marlix/coupons'
import type { ScenicRecord } from '../records'
import { fetchLabelCoupons } from './coupons'
import { fetchLabelHotels, fetchNearHotels, priceHotels } from './hotels'

const member = { memberId: '1', memberToken: 'm', cardLevel: 'V2', cardType: 'CARD' } as MxUserInfo
beforeEach(() => {
  setActivePinia(createPinia())
  useStore().setMxUserInfo(member)
})

const coupons = features.post<object[]>('/marlixCoupon/queryForList', () =>
  ['A', 'B', 'C', 'D'].map((code) => ({ code })),
)

it('says which coupons of a label the member has, and which they can receive', async () => {
  answerFetch(
    coupons,
    vendor.get<object>('/api/member/findCouponDetailListByMemberId.json', () => ({
      listCouponDetailWebDtos: [{ couponCode: 'A', couponNo: '7' }],
    })),
    vendor.get<object[]>('/api/shop/getCanReceivedListNew', () => [
      { couponCode: 'B', canReceived: 'T', alreadyReceived: 0 },
      { couponCode: 'C', canReceived: 'F', alreadyReceived: 0 },
      { couponCode: 'D', canReceived: 'T', alreadyReceived: 1 },
    ]),
  )
  const list = await fetchLabelCoupons(['1'])
  expect(list.map(({ code, held, offer }) => [code, held?.couponNo, Boolean(offer)])).toEqual([
    ['A', '7', false],
    ['B', undefined, true],
    ['C', undefined, false],
    ['D', undefined, false],
  ])
})

it('sends the vendor no request about coupons if the visitor isn’t a member', async () => {
  useStore().setMxUserInfo({} as MxUserInfo)
  const sent = answerFetch(coupons)
  expect(await fetchLabelCoupons(['1'])).toHaveLength(4)
  expect(sent).toHaveLength(1)
})

it.each([
  ['CP', '', 'I', true, true],
  ['CP', 'ONLINE', 'I', false, true],
  ['CP', 'FRONT', 'I', true, false],
  ['YH', null, 'R', false, false],
])('checks a %s coupon for "%s" in state %s: valid at desk %s, shops %s', (couponType, suitScope, sta, desk, shops) => {
  const held = { couponCode: 'A', couponNo: '1', suitScope, sta }
  const coupon = { code: 'A', couponType, discountType: '', discountNum: 1, descript: '', validDateType: 1 }
  expect([isForDesk(held), isForShops(coupon, held)]).toEqual([desk, shops])
})

const tonight = vendor.post<object, { hotelCodes?: string }>('/api/hotel/findHotelByCondition', () => ({
  resultInfos: [
    { code: 'H2', priceMin: -1 },
    { code: 'H1', priceMin: 300 },
  ],
}))
const entries = features.post<object[]>('/marlixHotel/queryForList', () => [
  { id: '1', hotelCode: 'H1', photo: 'a.jpg' },
  { id: '9', hotelCode: 'H9', picturesList: ['b.jpg'] },
  { id: '2', hotelCode: 'H2' },
])

it('returns hotels with prices in the operator’s order, including those that the vendor doesn’t sell', async () => {
  answerFetch(tonight, entries)
  expect((await fetchLabelHotels(['1'])).map(({ minPrice, extraLogo }) => [minPrice, extraLogo])).toEqual([
    [300, 'a.jpg'],
    [undefined, 'b.jpg'],
    [-1, ''],
  ])
})

it('returns the recommended hotels near an area, or else those of its city', async () => {
  answerFetch(
    entries,
    app.post<object, { areaCode: string }>('/hotel/pageList', ({ params }) => ({
      records: [{ marlixCode: params.areaCode }],
    })),
  )
  const area = { id: '1', name: '', status: 1, cityCode: '5201' } as ScenicRecord
  expect(await fetchNearHotels({ ...area, relateHotelId: [] })).toEqual([{ marlixCode: '5201' }])
  expect(await fetchNearHotels({ ...area, relateHotelId: ['1'] })).toHaveLength(3)
})

it('requests the prices for the member’s card, and sends no request if no hotel has a code', async () => {
  const sent = answerFetch(tonight)
  expect(await priceHotels([{ marlixCode: null }])).toEqual([])
  expect(sent).toHaveLength(0)
  await priceHotels([{ marlixCode: 'H1' }, {}, { marlixCode: 'H2' }])
  expect(JSON.parse((await sent[0]!.json()).bodyParams)).toMatchObject({ hotelCodes: 'H1,H2', cardLevel: 'V2' })
})
