import { defineComponent, ref } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { features, refuse, vendor } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import { noteAddressChange, toDeliveryAddress } from '@/components/contacts/deliveryAddresses'
import type { DeliveryAddress } from '@/components/contacts/deliveryAddresses'
import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import { addressAt } from '@/components/contacts/testing'
import { emit } from '@/kit/events'
import { getPages, open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useDeliveryAddress } from './useDeliveryAddress'

const PAGE = '/pages/myPKG/order/order-pay'
const picked = ref<DeliveryAddress | null>(null)
let delivery: ReturnType<typeof useDeliveryAddress>
const Host = defineComponent(() => {
  delivery = useDeliveryAddress(picked)
  return () => ''
})
beforeAll(() => startPages({ [PAGE]: Host }))
beforeEach(() => localStorage.clear())

const answerWith = (book: () => ShippingAddress[]) =>
  answerFetch(
    vendor.get<ShippingAddress[]>('/api/member/shippingAddress.json', book),
    features.post<object>('/merchant/user-address/queryForPage', () => ({
      records: [home, addressAt(9, '滨江路1号')].map((one) => ({
        ...toDeliveryAddress(one),
        id: `operator-${one.id}`,
      })),
    })),
  )
const [home, office] = [addressAt(1, '林城东路18号'), addressAt(2, '滨河路77号')]

it.each<[string, ShippingAddress, ShippingAddress[] | undefined, string]>([
  ['keeps its address', office, [home, office], '滨河路77号'],
  ['gets the corrected address', office, [home, addressAt(2, '滨河路79号')], '滨河路79号'],
  ['gets the first address if its own was deleted', office, [home], '林城东路18号'],
  ['doesn’t keep a deleted address that the operator still has', home, [office], '滨江路1号'],
  ['keeps an address that had no id yet', addressAt('', '滨河路77号'), [home, office], '滨河路77号'],
  ['keeps its address if the address book can’t be loaded', office, undefined, '滨河路77号'],
])('checks the address of an unfinished order, which %s', async (_, before, book, expected) => {
  answerWith(() => book ?? refuse('系统繁忙'))
  picked.value = toDeliveryAddress(before)
  await relaunch('/pages/home/main')
  await open(PAGE)
  // Nothing can be ordered while the address may have changed.
  expect(delivery.findFault('')).toBe('正在查询收货地址，请稍候')
  await vi.waitFor(() => expect(delivery.findFault('')).toBeUndefined())
  expect(delivery.address.value?.address).toBe(expected)
})

it('waits for the address book if the phone has noted a change to the address of an unfinished order', async () => {
  const moved = { ...office, address: '滨河路79号' }
  let isDown = true
  answerWith(() => (isDown ? refuse('系统繁忙') : [home, moved]))
  noteAddressChange(office, moved)
  picked.value = toDeliveryAddress(office)
  await relaunch('/pages/home/main')
  await open(PAGE)
  await vi.waitFor(() => expect(delivery.hasFailed.value).toBe(true))
  expect(delivery.address.value).toBeUndefined()
  isDown = false
  delivery.choose()
  await vi.waitFor(() => expect(delivery.findFault('')).toBeUndefined())
  expect(delivery.address.value?.address).toBe('滨河路79号')
})

it('opens the address book while the addresses are loading, not the form for a first one', async () => {
  answerWith(() => [])
  picked.value = null
  await relaunch('/pages/home/main')
  await open(PAGE)
  delivery.choose()
  await vi.waitFor(() => expect(getPages().at(-1)?.route).toBe('pages/myPKG/contacts/main'))
})

it('uses the new default address if the visitor has picked none', async () => {
  answerWith(() => [home, { ...office, isDefault: 'T' }])
  picked.value = null
  await relaunch('/pages/home/main')
  await open(PAGE)
  await vi.waitFor(() => expect(delivery.address.value?.address).toBe('林城东路18号'))
  noteAddressChange(office, { ...office, isDefault: 'T' })
  emit('changeAddr', { before: office, after: { ...office, isDefault: 'T' } })
  await vi.waitFor(() => expect(delivery.address.value?.address).toBe('滨河路77号'))
})

it('follows corrections of its address, even if a form has corrected an earlier copy', async () => {
  answerWith(() => [home, office])
  picked.value = null
  await relaunch('/pages/home/main')
  await open(PAGE)
  emit('selectAddr', office)
  for (const address of ['滨河路78号', '滨河路79号']) {
    emit('changeAddr', { before: office, after: { ...office, address } })
    expect(delivery.address.value?.address).toBe(address)
  }
  emit('changeAddr', { before: home, after: { ...home, address: '林城东路19号' } })
  expect(delivery.address.value?.address).toBe('滨河路79号')
})
