import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { h, nextTick, ref, shallowRef } from 'vue'
import type { VNode } from 'vue'
import type { CartGroup, CartLine } from '@/components/shop/cart'
import { startPages } from '@/kit/testing'
import { beginSession } from '@/utils/visitor/session'
import { signIn, userRecord, visitors } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { resetState } from '../../../../sandbox/server/state'
import { answerFetch } from '../../../../sandbox/server/testing'
import cartCalls from '../../../../sandbox/shopCart'
import { deleteLine } from './api'
import CartItem from './components/CartItem.vue'
import { useCart } from './useCart'
import { useSelection } from './useSelection'

/* ---------- quantities ---------- */

let sent: Request[]
beforeEach(() => {
  resetState()
  setActivePinia(createPinia())
  sent = answerFetch(...cartCalls)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

const updates = () => {
  const all = sent.filter(({ url }) => url.endsWith('/updateShoppingCard'))
  return Promise.all(all.map(async (request) => ((await request.clone().json()) as CartLine).quantity))
}

/** Loads the cart. Of the cakes, at least two and at most six can be bought. */
async function loadCart() {
  const cart = useCart()
  await cart.load()
  const cakes = () => cart.groups.value!.flatMap((group) => group.productList).find(({ id }) => id === '9102')!
  return { ...cart, cakes, set: (quantity: number) => cart.setQuantity(cakes(), quantity) }
}

it('sends the quantities in sequence, and the last one wins', async () => {
  const { set, waitForQuantities, cakes, quantityOf, load } = await loadCart()
  for (const quantity of [3, 4, 5]) set(quantity)
  expect(quantityOf(cakes())).toBe(5)
  // A response requested before a quantity was accepted must not restore the old one.
  const loaded = load()
  expect(await waitForQuantities()).toBe(true)
  await loaded
  expect([cakes().quantity, await updates()]).toEqual([5, [3, 5]])
})

it('doesn’t restore a deleted line from a response that was requested before', async () => {
  const { load, replaceLines, cakes } = await loadCart()
  const loaded = load()
  const deleted = deleteLine(cakes())
  replaceLines((line) => (line.id === '9102' ? undefined : line))
  await Promise.all([loaded, deleted])
  expect(cakes()).toBeUndefined()
})

it('removes a line that was deleted on another phone once its new quantity is refused', async () => {
  const { set, cakes } = await loadCart()
  await deleteLine(cakes())
  set(4)
  await vi.waitFor(() => expect(cakes()).toBeUndefined())
})

it('restores the last accepted quantity if a new one is refused', async () => {
  const { set, waitForQuantities, cakes, quantityOf } = await loadCart()
  set(4)
  set(9)
  expect(await waitForQuantities()).toBe(false)
  expect([quantityOf(cakes()), cakes().quantity, await updates()]).toEqual([4, 4, [4, 9]])

  // Refused, but the visitor has set another quantity since.
  set(8)
  set(6)
  expect(await waitForQuantities()).toBe(true)
  expect(quantityOf(cakes())).toBe(6)
})

it.each([
  ['lost', true, 5],
  ['failed', false, 2],
] as const)('checks the cart after a %s request', async (kind, accepted, quantity) => {
  const { set, waitForQuantities, cakes, quantityOf } = await loadCart()
  faults.value = [{ path: 'shopCard/updateShoppingCard', kind }]
  set(5)
  expect(await waitForQuantities()).toBe(accepted)
  expect(quantityOf(cakes())).toBe(quantity)
})

/** The line of the cart that the page shows. */
const item = shallowRef<() => VNode>()
beforeAll(() => startPages({ '/pages/home/main': () => item.value?.() }))
const itemProps = { isEdit: false, marked: true, canMark: true }
const tap = (part: string) => vi.waitFor(() => document.querySelector<HTMLElement>(part)!.click())

it('keeps showing the quantity in the cart if less is in stock, even after a new quantity is refused', async () => {
  const quantity = ref(5)
  const asked: number[] = []
  // "0" means no limit for an order: numbers may be strings.
  const held = { ...line('a', 'A'), quantity: 5, remainStock: 3, purchaseQuantiyAtMost: '0' as unknown as number }
  const onQuantity = async (wanted: number) => {
    if (wanted === quantity.value) return
    asked.push(wanted)
    quantity.value = wanted
    await nextTick()
    quantity.value = 5
  }
  item.value = () => h(CartItem, { ...itemProps, line: held, quantity: quantity.value, onQuantity })
  const box = () => document.querySelector<HTMLInputElement>('[role=spinbutton]')!
  await vi.waitFor(() => expect(box().value).toBe('5'))
  expect(asked).toEqual([])
  await tap('.van-stepper__minus')
  await vi.waitFor(() => expect([asked, box().value]).toEqual([[3], '5']))
})

it('allows as many pieces as are in stock, even more than 999', async () => {
  const onQuantity = vi.fn()
  const stocked = { ...line('b', 'A'), remainStock: 2000 }
  item.value = () => h(CartItem, { ...itemProps, key: 'b', line: stocked, quantity: 999, onQuantity })
  await nextTick()
  await tap('.van-stepper__plus')
  expect(onQuantity).toHaveBeenCalledWith(1000)
})

/* ---------- what can be paid together ---------- */

const line = (id: string, merchantId: string, status: CartLine['status'] = 1): CartLine => ({
  id,
  merchantId,
  status,
  productId: id,
  subMchId: '',
  productName: id,
  currentPrice: 100,
  quantity: 2,
})
const group = (mchType: number, ...productList: CartLine[]): CartGroup => ({
  mchType,
  productList,
  merchantId: productList[0]!.merchantId,
  subMchId: productList[0]!.id,
  subMchName: '',
})
const alone = group(1, line('a', 'A'))
const other = group(3, line('o', 'O'))
const together = group(2, line('t', 'T'), line('gone', 'T', 0), line('again', 'T', 2))
const alsoTogether = group(2, line('u', 'U'))
const all = [alone, other, together, alsoTogether]

it.each([
  [[], ['a', 'o', 't', 'u']],
  [['a'], ['a']],
  [['o'], ['o']],
  [['t'], ['o', 't', 'u']],
  // The first marked line in the cart decides, not the one that was marked first.
  [['t', 'o'], ['o']],
])('if the lines %j are marked, lets the visitor mark only %j', (marked, free) => {
  const selection = useSelection(
    () => all,
    ({ quantity }) => quantity,
  )
  const lines = all.flatMap((one) => one.productList.map((item) => ({ one, item })))
  for (const id of marked) selection.toggle(lines.find(({ item }) => item.id === id)!.item)
  expect(lines.filter(({ one, item }) => selection.canMark(item, one)).map(({ item }) => item.id)).toEqual(free)
  expect(selection.totalPrice.value).toBe(marked.length * 200)
})

it('counts unavailable lines only while the cart is being edited', () => {
  const selection = useSelection(
    () => all,
    ({ quantity }) => quantity,
  )
  const count = () => selection.selectList.value.length
  selection.toggleAll(together)
  expect(count()).toBe(1)
  selection.toggleEdit()
  expect(count()).toBe(3)
  expect(all.every(selection.canMarkAll)).toBe(true)
  selection.toggleEdit()
  expect([count(), selection.isAllMarked(together)]).toEqual([0, false])
})
