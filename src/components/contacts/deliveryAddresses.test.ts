import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { features, vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { clearOwnedStorage } from '@/utils/visitor/visitorStorage'
import { fetchDeliveryAddresses, isNotedGone, noteAddressChange, toDeliveryAddress } from './deliveryAddresses'
import type { DeliveryAddress } from './deliveryAddresses'
import type { ShippingAddress } from './shippingAddresses'
import { addressAt } from './testing'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})

it.each([
  ['a province', {}, '贵州省贵阳市观山湖区'],
  ['a city that is its own province', { province: '北京市', city: '北京市', area: '东城区' }, '北京市东城区'],
  ['a city with “市辖区” above its districts', { province: '上海市', city: '市辖区', area: '徐汇区' }, '上海市徐汇区'],
  ['a city without districts', { province: '广东省', city: '东莞市', area: '' }, '广东省东莞市'],
])('names the region of an address in %s', (_, facts, areaName) => {
  expect(toDeliveryAddress(addressAt(1, '林城东路18号', facts))).toMatchObject({
    name: '林疏桐',
    phone: '13800001001',
    areaName,
  })
})

it.each([
  ['that the operator has', [{ id: '7', name: '苏晚晴' }], ['苏晚晴']],
  ['from the address book if the operator has none, the default one first', [], ['林见山', '林疏桐']],
])('offers the addresses %s', async (_, records, names) => {
  answerFetch(
    features.post<object>('/merchant/user-address/queryForPage', () => ({ records, total: records.length })),
    vendor.get<ShippingAddress[]>('/api/member/shippingAddress.json', () => [
      addressAt(1, '林城东路18号'),
      addressAt(2, '林城东路18号', { receiver: '林见山', isDefault: 'T' }),
    ]),
  )
  const found: DeliveryAddress[] = await fetchDeliveryAddresses()
  expect(found.map(({ name }) => name)).toEqual(names)
})

const home = addressAt(1, '林城东路18号', { isDefault: 'T' })
const hers = addressAt(2, '滨河路77号', { receiver: '林见山' })

const corrected = { ...home, address: '林城东路20号' }
const moved = { ...home, area: '南明区' }
const added = addressAt(3, '子尹路1号')
const preferred = { ...hers, isDefault: 'T' as const }

it.each<[string, Parameters<typeof noteAddressChange>, ShippingAddress[], string, string]>([
  ['a deleted address', [home], [hers], '滨河路77号', 'hers'],
  ['a corrected address', [home, corrected], [hers, corrected], '林城东路20号', ''],
  ['an address moved to another region', [home, moved], [hers, moved], '林城东路18号', ''],
  ['another default address', [hers, preferred], [{ ...home, isDefault: 'F' }, preferred], '滨河路77号', 'hers'],
  ['a new address', [undefined, added], [added, { ...home, isDefault: 'F' }], '子尹路1号', ''],
])('uses the address book once the visitor has changed it: %s', async (_, change, all, address, areaCode) => {
  answerFetch(
    features.post<object>('/merchant/user-address/queryForPage', () => ({
      records: [
        { ...toDeliveryAddress(home), id: 8, areaCode: 'home' },
        { ...toDeliveryAddress(hers), id: 9, areaCode: 'hers' },
      ],
    })),
    vendor.get<ShippingAddress[]>('/api/member/shippingAddress.json', () => all),
  )
  expect((await fetchDeliveryAddresses())[0]).toMatchObject({ address: '林城东路18号', areaCode: 'home' })
  noteAddressChange(...change)
  expect((await fetchDeliveryAddresses())[0]).toMatchObject({ address, areaCode })
  clearOwnedStorage()
  expect((await fetchDeliveryAddresses())[0]).toMatchObject({ address, areaCode })
})

it('remembers which addresses aren’t in the address book any more, until they are there again', () => {
  const areGone = () => [home, moved].map((one) => isNotedGone(toDeliveryAddress(one)))
  noteAddressChange(home, moved)
  expect(areGone()).toEqual([true, false])
  noteAddressChange(moved, home)
  expect(areGone()).toEqual([false, true])
})
