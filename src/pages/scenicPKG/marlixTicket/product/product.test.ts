import { expect, it } from 'vitest'
import { destinationTime } from '@/utils/dates'
import { vendor } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import type { TicketProduct } from '../types'
import { fetchScene, readLink } from './link'
import { bookingTags, saleOf } from './sale'

const at = (time: string) => destinationTime(`2025-05-01 ${time}`)

it.each([
  ['is on sale while there is stock', 5, {}, '立即预订', false],
  ['is sold out', 0, {}, '已售罄', false],
  ['is sold out if the vendor returns no stock', null, {}, '已售罄', false],
  ['isn’t on sale yet', 5, { beginResrvDate: '2025-05-02' }, '2025-05-02起售', true],
  ['is off sale on its last day if that has no time', 5, { endResrvDate: '2025-05-01' }, '2025-05-01停售', true],
  ['is on sale until the last second', 5, { endResrvDate: '2025-05-01 12:00:00' }, '立即预订', false],
  ['is off sale rather than sold out', 0, { endResrvDate: '2025-05-01 11:59:59' }, '2025-05-01 11:59:59停售', true],
])('says whether a ticket can be bought: it %s', (_, saleNum, period, text, isOutOfDate) => {
  expect(saleOf({ saleNum }, period, at('12:00:00'))).toEqual({ text, isOutOfDate, isLeft: saleNum === 5 })
})

it.each<[string, Partial<TicketProduct>, string | null, string[]]>([
  ['15:00:00', { beginDate: '2025-05-02', preTimeMin: 0, todayBuyEndTime: '16:30:00' }, null, ['可订 05.02']],
  ['15:00:00', { preTimeMin: 0, todayBuyEndTime: '16:30:00' }, '16:30:00', []],
  ['15:30:00', { preTimeMin: 0, todayBuyEndTime: '16:30:00' }, '16:30:00', ['16点前可订今日']],
  ['16:30:01', { preTimeMin: 0, todayBuyEndTime: '16:30:00' }, '16:30:00', ['可订明日']],
  ['16:30:01', { preTimeMin: 0, todayBuyEndTime: '16:30:00' }, null, []],
  ['15:00:00', { preTimeMin: 1, preTimeMax: 29 }, null, ['可订明日', '提前29天可订']],
  ['15:00:00', { preTimeMin: 3, preTimeMax: 30 }, null, ['可订3天后']],
])('says at %s when a ticket with %j can be booked if today’s sale ends at %s: %j', (time, product, endTime, texts) => {
  const record = { beginDate: '2025-01-01', ...product } as TicketProduct
  expect(bookingTags(record, endTime, at(time)).map(({ tagName }) => tagName)).toEqual(texts)
})

it.each([
  ['a plain link', { productCode: 'P', couponNo: '', foreign: '1' }, { productCode: 'P', channel: 'WECHAT' }],
  ['a shared card', { productCode: 'P', shareOpenId: 'o&1' }, { shareOpenid: 'o&1' }],
  ['a partner’s link', { productCode: 'P', shareOpenid: 'o' }, { shareOpenid: 'o' }],
  ['a reservation', { orderType: 'reservation', otaChannel: 'hall' }, { channel: 'HALL' }],
  ['a channel without a reservation', { otaChannel: 'hall' }, { channel: 'WECHAT' }],
  [
    'a scanned link, which replaces all other parameters',
    { couponNo: '9', q: encodeURIComponent('https://h/t?productCode=S&distributorId=7') },
    { productCode: 'S', distributorId: '7', couponNo: '' },
  ],
])('reads %s', (_, query: Record<string, string>, expected) => {
  expect(readLink(query)).toMatchObject(expected)
})

it.each([
  [
    '{"productCode":"P","distributorId":7,"shareOpenId":"o"}',
    { productCode: 'P', distributorId: '7', shareOpenid: 'o' },
  ],
  ['productCode=P', {}],
  ['null', {}],
  [null, {}],
])('reads the parameters of a scanned code from %s as %j', async (value, expected) => {
  answerFetch(vendor.get<object>('/api/shop/getWxacodeParams', () => ({ value })))
  expect(await fetchScene('x1')).toEqual(expected)
})
