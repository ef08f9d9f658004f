import { defineComponent, ref } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { refuse, vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { emit } from '@/kit/events'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import { noteAddressChange } from './deliveryAddresses'
import type { ShippingAddress } from './shippingAddresses'
import { addressAt } from './testing'
import { useShippingAddress } from './useShippingAddress'

const PAGE = '/pages/shopPKG/marlix/confirm'
const picked = ref<ShippingAddress | null>(null)
let delivery: ReturnType<typeof useShippingAddress>
const Host = defineComponent(() => {
  delivery = useShippingAddress(picked, () => true)
  return () => ''
})
beforeAll(() => startPages({ [PAGE]: Host }))

const [home, office] = [addressAt(1, '林城东路18号', { isDefault: 'T' }), addressAt(2, '滨河路77号')]
const moved = addressAt(2, '滨河路79号')

let book: ShippingAddress[] | undefined
beforeEach(async () => {
  localStorage.clear()
  useStore().setToken('1001')
  book = [home, office]
  picked.value = null
  answerFetch(vendor.get<ShippingAddress[]>('/api/member/shippingAddress.json', () => book ?? refuse('系统繁忙')))
  await relaunch('/pages/home/main')
})
const shown = () => delivery.address.value?.address

it.each<[string, ShippingAddress, ShippingAddress | undefined, string | undefined]>([
  ['corrected', office, moved, '滨河路79号'],
  ['deleted', office, undefined, '林城东路18号'],
  ['deleted as the default one', home, undefined, undefined],
])(
  'doesn’t use an address that was %s in the address book, even if the book can’t be reloaded',
  async (_, before, after, now) => {
    await open(PAGE)
    await vi.waitFor(() => expect(shown()).toBe('林城东路18号'))
    if (before !== home) emit('selectAddr', before)
    book = undefined
    emit('changeAddr', { before, after })
    expect(shown()).toBe(now)
    await vi.waitFor(() => expect(delivery.loading.value).toBe(false))
    expect(shown()).toBe(now)
  },
)

it('uses a new default address as soon as the vendor has given it an id', async () => {
  await open(PAGE)
  await vi.waitFor(() => expect(shown()).toBe('林城东路18号'))
  const added = addressAt(3, '子尹路1号', { isDefault: 'T' })
  book = [added, { ...home, isDefault: 'F' }]
  emit('changeAddr', { after: { ...added, id: '' } })
  expect(shown()).toBeUndefined()
  await vi.waitFor(() => expect(delivery.address.value).toEqual(added))
})

it.each([
  ['picks the last address that was added because there was no default one', 'F', 'F', '子尹路3号', false],
  ['picks a new default address, although another one was added before', 'F', 'T', '子尹路3号', false],
  ['keeps the default address if others are added', 'T', 'F', '林城东路18号', false],
  ['keeps an address that was picked before the added one has loaded', 'F', 'F', '林城东路18号', true],
] as const)('%s', async (_, isDefault, isLastDefault, now, picksHome) => {
  book = [{ ...home, isDefault }]
  await open(PAGE)
  await vi.waitFor(() => expect(delivery.loading.value).toBe(false))
  for (const added of [addressAt(3, '子尹路1号'), addressAt(4, '子尹路3号', { isDefault: isLastDefault })]) {
    book.push(added)
    emit('changeAddr', { after: { ...added, id: '' } })
    if (picksHome) emit('selectAddr', book[0]!)
    await vi.waitFor(() => expect(delivery.loading.value).toBe(false))
  }
  expect(shown()).toBe(now)
})

it('waits for an address that was just added, instead of sending the order to the one picked before', async () => {
  book = [{ ...home, isDefault: 'F' }]
  await open(PAGE)
  await vi.waitFor(() => expect(delivery.loading.value).toBe(false))
  emit('selectAddr', book[0]!)
  const added = addressAt(3, '子尹路1号')
  book.push(added)
  emit('changeAddr', { after: { ...added, id: '' } })
  expect(delivery.findFault('请选择地址')).toBe('正在查询收货地址，请稍候')
  await vi.waitFor(() => expect(shown()).toBe('子尹路1号'))
})

it('waits for the address book if the phone knows that the address of an unfinished order was changed', async () => {
  noteAddressChange(office, moved)
  picked.value = office
  book = undefined
  await open(PAGE)
  const failed = () => vi.waitFor(() => expect(delivery.hasFailed.value && !delivery.loading.value).toBe(true))
  await failed()
  // A visitor who taps the button anyway isn't told to pick an address: there may be one.
  expect(delivery.findFault('请选择地址')).toBe('正在查询收货地址，请稍候')
  await failed()
  book = [home, moved]
  delivery.choose()
  await vi.waitFor(() => expect(shown()).toBe('滨河路79号'))
})
