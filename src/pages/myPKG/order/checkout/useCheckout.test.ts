import { defineComponent, h, nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { features } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import OrderOnce from '@/components/orders/OrderOnce.vue'
import { back, open, pressBack, relaunch } from '@/kit/nav'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import type { Page } from '@/utils/requests/http'
import { $jumpMp } from '@/utils/globalMethods/miniProgram'
import type { BuiltOrder } from '../api'
import { ORDERS } from '../useOrderActions'
import type { ProductOrder } from './api'
import { useCheckout } from './useCheckout'

// On a phone the cashier is another app.
vi.mock('@/utils/globalMethods/miniProgram')

const PAGE = '/pages/myPKG/order/order-pay'
const confirmPrice = vi.fn(async () => {})
const done = vi.fn()
const failed = vi.fn()
let checkout: ReturnType<typeof useCheckout<ProductOrder>>
const Host = defineComponent(() => {
  checkout = useCheckout<ProductOrder>('shop/3001', { choicesOf: (order) => order, confirmPrice, done, failed })
  return () => ''
})
const Page = () => h(OrderOnce, { url: () => ORDERS, opensOnReturn: true }, () => h(Host))
beforeAll(() => startPages({ [PAGE]: Page }))

let built: BuiltOrder
let unpaid: { parentId: string }[]
let sent: Request[]
const placed = () => sent.filter(({ url }) => url.endsWith('placeOrder')).length
const order = { productId: '3001', quantity: 1 } as ProductOrder

beforeEach(async () => {
  vi.clearAllMocks()
  localStorage.clear()
  layer.toast.value = undefined
  built = { flag: 1, payParentNo: 'ZF1' }
  unpaid = []
  sent = answerFetch(
    features.post<string>('/order/order/placeOrder', () => `P${placed()}`),
    features.post<BuiltOrder>('/order/query/queryAsynOrder', () => built),
    features.post('/order/order/payBack', () => null),
    features.post<Page<unknown>>('/order/query/queryOrderListForClient', () => ({
      records: unpaid,
      total: unpaid.length,
    })),
  )
  await relaunch('/pages/home/main')
  await open(PAGE)
})

it('opens the orders when the visitor comes back from the cashier', async () => {
  await Promise.all([checkout.placeOrder(() => order), checkout.placeOrder(() => order)])
  expect([placed(), vi.mocked($jumpMp).mock.calls.length, done.mock.calls.length]).toEqual([1, 1, 1])
  expect(shownUrl()).toBe(PAGE)
  await open('/pages/pay/main')
  await back()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/myPKG/order/main'))
})

it('shows the order in place of the form, and a new form only if the visitor wants another one', async () => {
  await checkout.placeOrder(() => order)
  const first = checkout
  button('再次下单').click()
  await vi.waitFor(() => expect([checkout === first, checkout.busy.value]).toEqual([false, false]))
  await checkout.placeOrder(() => order)
  await nextTick()
  button('查看订单').click()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/myPKG/order/main'))
  expect(placed()).toBe(2)
})

it('places another order only if the first one couldn’t be built', async () => {
  built = { flag: '-1', message: '库存不足' }
  await checkout.placeOrder(() => order)
  expect([layer.toast.value?.message, failed.mock.calls.length, done.mock.calls.length]).toEqual(['库存不足', 1, 0])
  built = { flag: 1, payParentNo: 'ZF2' }
  await checkout.placeOrder(() => order)
  expect([placed(), done.mock.calls.length]).toEqual([2, 1])
})

it('orders nothing at a price that the visitor hasn’t seen', async () => {
  confirmPrice.mockRejectedValueOnce(undefined)
  await checkout.placeOrder(() => order)
  expect([placed(), checkout.busy.value]).toEqual([0, false])
})

const reopen = async () => {
  await relaunch('/pages/home/main')
  await open(PAGE)
  await vi.waitFor(() => expect(checkout.busy.value).toBe(false))
}

const onItsWay = () => void checkout.placeOrder(() => order)
const beingBuilt = async () => {
  built = { flag: 0 }
  void checkout.placeOrder(() => order)
  await vi.waitFor(() => expect(sent.at(-1)?.url).toContain('queryAsynOrder'))
}

/** Closes the page, and waits for the message about its order. With "hidden", another app hides the message. */
async function leave(visibility: DocumentVisibilityState) {
  const state = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibility)
  await relaunch('/pages/home/main')
  await vi.waitFor(() => expect(layer.toast.value?.message).toBe('订单已提交，请到我的订单中查看'))
  state.mockRestore()
  // The order has been paid or cancelled since.
  built = { flag: 1, payParentNo: 'ZF1' }
}

/** Answers the question whether the visitor wants another order besides the one that they haven't seen yet. */
async function answerWhetherAgain(isWanted: boolean) {
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.content).toContain('是否再次下单'))
  layer.dialogs[0]!.answer(isWanted)
}

it.each([
  ['is being sent', onItsWay],
  ['is being built', beingBuilt],
])('informs a visitor who leaves while an order %s, and lets them order the same again', async (_, begin) => {
  await begin()
  await leave('visible')
  // The form isn't restored as a draft.
  expect(done).toHaveBeenCalled()
  await open(PAGE)
  await vi.waitFor(() => expect(checkout.busy.value).toBe(false))
  await checkout.placeOrder(() => order)
  expect([placed(), shownUrl()]).toEqual([2, PAGE])
})

it.each([
  ['is being sent', onItsWay],
  ['is being built', beingBuilt],
])('offers an order that %s if the visitor missed the message, and then lets them order again', async (_, begin) => {
  await begin()
  await leave('hidden')
  await open(PAGE)
  await answerWhetherAgain(false)
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/myPKG/order/main'))
  expect(placed()).toBe(1)
  await reopen()
  await checkout.placeOrder(() => order)
  expect(placed()).toBe(2)
})

it('keeps the form for a visitor who wants another order, and asks only once', async () => {
  await onItsWay()
  await leave('hidden')
  done.mockClear()
  await open(PAGE)
  await answerWhetherAgain(true)
  await vi.waitFor(() => expect(checkout.busy.value).toBe(false))
  expect([shownUrl(), done.mock.calls]).toEqual([PAGE, []])
  await checkout.placeOrder(() => order)
  expect(placed()).toBe(2)
})

it('informs a visitor who leaves while an earlier free order is looked up, but doesn’t settle it', async () => {
  await onItsWay()
  await leave('hidden')
  built = { flag: 1, noPayment: true }
  unpaid = [{ parentId: 'P1' }]
  layer.toast.value = undefined
  await open(PAGE)
  await answerWhetherAgain(false)
  await leave('visible')
  expect(sent.some(({ url }) => url.endsWith('payBack'))).toBe(false)
})

it('blocks “back” only until it is known whether there is an order', async () => {
  built = { flag: 0 }
  void checkout.placeOrder(() => order)
  pressBack()
  await vi.waitFor(() => expect(sent.at(-1)?.url).toContain('queryAsynOrder'))
  expect(shownUrl()).toBe(PAGE)
  pressBack()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/home/main'))
})

it('lets a visitor who has left the page order the same again if the first order couldn’t be built', async () => {
  await beingBuilt()
  await leave('hidden')
  built = { flag: 0 }
  done.mockClear()
  await open(PAGE)
  await answerWhetherAgain(false)
  await vi.waitFor(() => expect(sent.at(-1)?.url).toContain('queryAsynOrder'))
  built = { flag: '-1', message: '库存不足' }
  await vi.waitFor(() => expect(layer.toast.value?.message).toBe('库存不足'))
  expect(done).not.toHaveBeenCalled()
  built = { flag: 1, payParentNo: 'ZF2' }
  await checkout.placeOrder(() => order)
  expect([placed(), shownUrl()]).toEqual([2, PAGE])
})
