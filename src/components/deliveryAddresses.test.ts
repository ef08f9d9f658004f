import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { features, vendor } from '../../sandbox/server'
import { answerFetch } from '../../sandbox/server/testing'
import { fetchDeliveryAddresses, noteAddressChange, toDeliveryAddress } from './deliveryAddresses'
import type { DeliveryAddress } from './deliveryAddresses'
import type { ShippingAddress } from './shippingAddresses'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})

const book = (id: number, facts: Partial<ShippingAddress> = {}): ShippingAddress => ({
  id,
  receiver: '林疏桐',
  mobile: '13800001001',
  province: '贵州省',
  city: '贵阳市',
  area: '观山湖区',
  address: '林城东路18号',
  isDefault: 'F',
  ...facts,
})

it.each([
  ['a province', {}, '贵州省贵阳市观山湖区'],
  ['a city that is its own province', { province: '北京市', city: '北京市', area: '东城区' }, '北京市东城区'],
  ['such a city with a name for its middle', { province: '上海市', city: '市辖区', area: '徐汇区' }, '上海市徐汇区'],
  ['a city without districts', { province: '广东省', city: '东莞市', area: '' }, '广东省东莞市'],
])('names the region of an address in %s', (_, facts, areaName) => {
  expect(toDeliveryAddress(book(1, facts))).toMatchObject({ name: '林疏桐', phone: '13800001001', areaName })
})

it.each([
  ['as the operator knows them', [{ id: '7', name: '苏晚晴' }], ['苏晚晴']],
  ['from the address book where the operator knows none, the default one first', [], ['林见山', '林疏桐']],
])('offers the addresses %s', async (_, records, names) => {
  answerFetch(
    features.post<object>('/merchant/user-address/queryForPage', () => ({ records, total: records.length })),
    vendor.get<ShippingAddress[]>('/api/member/shippingAddress.json', () => [
      book(1),
      book(2, { receiver: '林见山', isDefault: 'T' }),
    ]),
  )
  const found: DeliveryAddress[] = await fetchDeliveryAddresses()
  expect(found.map(({ name }) => name)).toEqual(names)
})

const home = book(1, { isDefault: 'T' })
const hers = book(2, { receiver: '林见山', address: '滨河路77号' })

it.each<[string, Parameters<typeof noteAddressChange>, ShippingAddress[], string]>([
  ['deleted one', [home], [hers], '滨河路77号'],
  [
    'corrected one',
    [home, { ...home, address: '林城东路20号' }],
    [hers, { ...home, address: '林城东路20号' }],
    '林城东路20号',
  ],
  ['other default one', [hers, { ...hers, isDefault: 'T' }], [book(1), { ...hers, isDefault: 'T' }], '滨河路77号'],
  [
    'new one',
    [undefined, book(3, { address: '子尹路1号' })],
    [book(3, { address: '子尹路1号' }), book(1)],
    '子尹路1号',
  ],
])('goes by the address book once the visitor has changed it: a %s', async (_, change, all, first) => {
  answerFetch(
    features.post<object>('/merchant/user-address/queryForPage', () => ({
      records: [home, hers].map((one) => ({ ...toDeliveryAddress(one), id: 9, areaCode: `code of ${one.address}` })),
    })),
    vendor.get<ShippingAddress[]>('/api/member/shippingAddress.json', () => all),
  )
  expect((await fetchDeliveryAddresses())[0]!.address).toBe('林城东路18号')
  noteAddressChange(...change)
  const areaCode = first === '滨河路77号' ? 'code of 滨河路77号' : ''
  expect((await fetchDeliveryAddresses())[0]).toMatchObject({ address: first, areaCode })
})
