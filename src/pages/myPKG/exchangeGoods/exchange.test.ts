import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import contacts from '../../../../sandbox/contacts'
import exchangeCalls from '../../../../sandbox/exchange'
import { signIn, userRecord, vendor, visitors } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { answerFetch } from '../../../../sandbox/server/testing'
import vendorOrders from '../../../../sandbox/vendorOrders'
import vendorShopOrders from '../../../../sandbox/vendorShopOrders'
import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import { open, runHooks, top } from '@/kit/nav'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { MxUserInfo } from '@/store'
import { beginSession } from '@/utils/visitor/session'
import { deliveriesOf, exchangeGoods, readProof } from './api'
import type { ExchangeGoods, ExchangeRequest } from './api'
import Exchange from './exchange.vue'

const goods: ExchangeGoods = { id: 7, name: '茶', exchange: 1, stock: 2, goodsType: 'goods', code: 'QY1' }

it.each([
  ['1,2', ['物流配送', '自提']],
  [2, ['自提']],
  [null, []],
])('names the delivery types %s', (deliveryType, expected) => {
  expect(deliveriesOf({ ...goods, deliveryType }).map(({ name }) => name)).toEqual(expected)
  expect(deliveriesOf({ ...goods, deliveryType, goodsType: 'ticket' })).toEqual([])
})

beforeEach(() => {
  setActivePinia(createPinia())
  useStore().setMxUserInfo({ memberId: '1', name: '林疏桐', mobile: '13800001001' } as MxUserInfo)
})

const place = { id: 6, province: '贵州省', city: '贵阳市', area: '观山湖区', address: '林城东路18号' }
const address: ShippingAddress = { ...place, receiver: '林见山', mobile: '13900006202', isDefault: 'T' }
const sentTo = { addressId: 6, address: '林城东路18号', receiver: '林见山', contact: '13900006202' }
const nowhere = { addressId: '', address: '' }

it.each([
  ['sent', { goods, address }, { code: 'A1', deliveryType: '1', ...sentTo }],
  ['collected', { goods, delivery: '2', address }, { deliveryType: '2', ...sentTo }],
  ['collected, without an address', { goods, delivery: '2' }, { deliveryType: '2', receiver: '', ...nowhere }],
  [
    'used by their code',
    { goods: { ...goods, goodsType: 'ticket' }, address },
    { deliveryType: '', receiver: '林疏桐', contact: '13800001001', ...nowhere },
  ],
  ['found by a phone number', { goods, proof: readProof({ phone: '13800001001' }) }, { code: 'QY1' }],
])('exchanges goods that are %s', async (_, exchange, expected) => {
  let sent: ExchangeRequest | undefined
  answerFetch(
    vendor.post<{ id: number }, ExchangeRequest>('/api/shop/shopExchageGoods.json', ({ params }) => {
      sent = params
      return { id: 5 }
    }),
  )
  expect(await exchangeGoods({ proof: readProof({ code: 'A1' }), delivery: '1', ...exchange })).toBe('5')
  expect(sent).toMatchObject({ exchangeId: 7, totalPrice: 0, ...expected })
})

const PAGE = '/pages/myPKG/exchangeGoods/exchange'
beforeAll(() => startPages({ [PAGE]: Exchange }))

it('finds a lost exchange of collected goods without a question, even if the address has loaded since', async () => {
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  answerFetch(...exchangeCalls, ...contacts, ...vendorOrders, ...vendorShopOrders)
  faults.value = [
    { path: 'api/member/shippingAddress', kind: 'failed' },
    { path: 'api/shop/shopExchageGoods', kind: 'lost' },
    { path: 'api/orderAggregation/orderList', kind: 'failed', times: 2 },
  ]
  await open(PAGE, { code: 'VEL2026TEA', id: 8101 })
  await vi.waitFor(() => button('自提').click())
  await vi.waitFor(() => button('提交').click())
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.content).toContain('还不知道订单是否已提交'))
  layer.dialogs[0]!.answer(true)
  // The visitor comes back from another app, which reloads the address.
  runHooks(top.value!, 'show')
  await new Promise((resolve) => setTimeout(resolve, 100))
  button('提交').click()
  await vi.waitFor(() => expect(shownUrl()).toContain('exchangeGoods/result'))
})
