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

it.each<[string, Partial<ShippingAddress> | undefined, string]>([
  ['deleted', undefined, '滨河路77号'],
  ['changed', { address: '林城东路20号' }, '滨河路77号'],
  ['changed in its region alone', { area: '南明区' }, '滨河路77号'],
  ['made the default one', { isDefault: 'T' }, '林城东路18号'],
])('offers none that the operator still knows, but was %s in the address book', async (_, change, first) => {
  answerFetch(
    features.post<object>('/merchant/user-address/queryForPage', () => ({
      records: [toDeliveryAddress(book(7)), toDeliveryAddress(book(8, { address: '滨河路77号' }))],
    })),
  )
  noteAddressChange(book(1), change && book(1, change))
  expect((await fetchDeliveryAddresses())[0]!.address).toBe(first)
  // It is there again.
  noteAddressChange(undefined, book(2))
  expect((await fetchDeliveryAddresses())[0]!.address).toBe('林城东路18号')
})
