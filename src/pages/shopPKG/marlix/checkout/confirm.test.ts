import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import contacts from '../../../../../sandbox/contacts'
import { signIn, userRecord, visitors } from '../../../../../sandbox/server'
import { faults } from '../../../../../sandbox/server/faults'
import { resetState } from '../../../../../sandbox/server/state'
import { answerFetch } from '../../../../../sandbox/server/testing'
import vendorOrders from '../../../../../sandbox/vendorOrders'
import vendorShop from '../../../../../sandbox/vendorShop'
import vendorShopOrders from '../../../../../sandbox/vendorShopOrders'
import { fetchShippingAddresses, saveShippingAddress } from '@/components/contacts/shippingAddresses'
import { emit } from '@/kit/events'
import { open, relaunch } from '@/kit/nav'
import type { Query } from '@/kit/query'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { beginSession } from '@/utils/visitor/session'
import Confirm from '../confirm.vue'

const PAGE = '/pages/shopPKG/marlix/confirm'
beforeAll(() => startPages({ [PAGE]: Confirm }))

let sent: Request[]
beforeEach(async () => {
  sessionStorage.clear()
  localStorage.clear()
  resetState()
  sent = answerFetch(...vendorShop, ...vendorShopOrders, ...vendorOrders, ...contacts)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  await relaunch('/pages/home/main')
})
afterEach(() => void vi.unstubAllGlobals())

const confirm = (purchase: Query) => open(PAGE, { num: 1, credit: '', delivery: '1', ...purchase })
const text = (part: string) => document.querySelector(part)?.textContent.trim() ?? ''
const due = () => text('.to-pay p:not(.waiting) b')
const submit = () => document.querySelector<HTMLElement>('.submit')?.click()
const becomes = (read: () => unknown, value: unknown) => vi.waitFor(() => expect(read()).toEqual(value), 5000)
const askedFor = async (path: string) => {
  const bodies = await Promise.all(sent.map((request) => request.clone().text()))
  return bodies.filter((body) => body.includes(path)).map((body) => JSON.parse(JSON.parse(body).bodyParams))
}

it('waits for the delivery fee for the address on the screen', async () => {
  faults.value.push({ path: '/api/shop/deliveryPrice', kind: 'slow' })
  await confirm({ goodsId: '84006', price: 59 })
  await vi.waitFor(() => expect(text('.address-bar')).toContain('林城东路'), 3000)
  await vi.waitFor(() => expect(text('.coupon-row')).toContain('已选择'), 3000)
  submit()
  await becomes(() => layer.toast.value?.message, '正在查询物流费，请稍候')
  expect(due()).toBe('')

  emit('selectAddr', (await fetchShippingAddresses())[1]!)
  await becomes(due, '¥15.00')
  // The response for the first address arrives late.
  await new Promise((resolve) => setTimeout(resolve, 3200))
  expect(due()).toBe('¥15.00')
  submit()
  await vi.waitFor(async () => expect(await askedFor('submitOrder')).toHaveLength(1), 3000)
  const [order] = await askedFor('submitOrder')
  expect(order).toMatchObject({ totalPrice: 15, addressId: 6002, receiver: '林见山', deliveryType: '1', original: 1 })
}, 15_000)

it('places an unfinished order only after checking its address in the address book', async () => {
  await confirm({ goodsId: '84006', price: 59 })
  await vi.waitFor(() => expect(text('.address-bar')).toContain('林城东路'), 3000)
  emit('selectAddr', (await fetchShippingAddresses())[1]!)
  await becomes(due, '¥15.00')
  await relaunch('/pages/home/main')
  faults.value.push({ path: '/api/member/shippingAddress', kind: 'slow' })
  await confirm({ goodsId: '84006', price: 59 })
  await becomes(due, '¥15.00')
  submit()
  await becomes(() => layer.toast.value?.message, '正在查询收货地址，请稍候')
})

it('doesn’t use a restored traveller before the list of travellers has loaded', async () => {
  const people = () => text('.contact .row b')
  const towels = { goodsId: '84006', price: 59, delivery: '2' }
  await confirm(towels)
  await becomes(people, '林疏桐')
  button('移除林疏桐').click()
  button('林见山').click()
  await becomes(people, '林见山')
  await relaunch('/pages/home/main')
  faults.value.push({ path: 'contact/queryList', kind: 'failed', times: 99 })
  await confirm(towels)
  await becomes(people, '林见山')
  submit()
  await becomes(() => layer.toast.value?.message, '联系人加载失败，请稍后再试')
})

it('sends goods home for a visitor who first wanted to collect them', async () => {
  await confirm({ goodsId: '84006', price: 59, delivery: '2' })
  await becomes(() => text('.contact .row b'), '林疏桐')
  await relaunch('/pages/home/main')
  await confirm({ goodsId: '84006', price: 59 })
  await becomes(due, '¥8.00')
  submit()
  await vi.waitFor(async () => expect(await askedFor('submitOrder')).toHaveLength(1), 3000)
})

it('uses no coupon if the visitor has declined one, even when the order is opened again', async () => {
  const towels = { goodsId: '84006', price: 59 }
  await confirm(towels)
  await becomes(due, '¥8.00')
  document.querySelector<HTMLElement>('.coupon-row')!.click()
  await vi.waitFor(() => button('不使用优惠券').click())
  await becomes(due, '¥67.00')
  await relaunch('/pages/home/main')
  await confirm(towels)
  await becomes(due, '¥67.00')
})

it('sends another order to the default address that the visitor has corrected since the first one', async () => {
  await confirm({ goodsId: '84006', price: 59 })
  await becomes(due, '¥8.00')
  submit()
  await vi.waitFor(() => expect(button('再次下单')).toBeDefined(), 3000)
  const before = (await fetchShippingAddresses())[0]!
  const after = { ...before, address: '林城东路20号' }
  await saveShippingAddress(after)
  emit('changeAddr', { before, after })
  button('再次下单').click()
  await vi.waitFor(() => expect(text('.address-bar')).toContain('林城东路20号'), 3000)
})

it('skips the cashier for goods that only cost points', async () => {
  await confirm({ goodsId: '84008', price: 0, credit: 800, num: 2 })
  await becomes(due, '¥0.00')
  expect(text('.to-pay small')).toContain('+1600积分')
  await vi.waitFor(() => expect(text('.address-bar')).toContain('林城东路'), 3000)
  await vi.waitFor(async () => expect(await askedFor('deliveryPrice')).toHaveLength(1), 3000)
  await vi.waitFor(() => {
    submit()
    expect(layer.toast.value?.message).toBe('下单成功')
  }, 3000)
  await vi.waitFor(() => expect(shownUrl()).toMatch(/marlix\/order\?orderId=\d+/), 3000)
  // No coupons are loaded if there is nothing to pay.
  expect(await askedFor('getAvailableCoupon')).toHaveLength(0)
})
