// @vitest-environment node
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { GuideOrderRequest } from '@/pages/guide/api'
import type { CartOrder } from '@/pages/myPKG/order/checkout/api'
import orderRefunds from '../orderRefunds'
import { visitors, type Visitor } from '../server'
import { resetState } from '../server/state'
import { checkoutOf, findOrder, sumOf } from '../shop/orders'
import { place } from '../shop/placing'
import { book, findOrder as findGuideOrder, refund } from '../tourGuides/orders'
import { day } from '../world'
import { balanceOf, changeBalance, RECHARGED } from './balances'
import { collect, payFromBalance } from './collect'
import { beginTrade } from './trades'

/**
 * Assigned afresh before each test, and only after the reset, so no test goes on with a visitor
 * from the state of the one before.
 */
let visitor: Visitor
beforeEach(() => {
  // The clock has to be replaced before anything is ordered or paid, because runAllTimers can't
  // reach a timer that was started on the real one.
  vi.useFakeTimers()
  resetState()
  visitor = visitors.value[0]!
  changeBalance(visitor.id, 100_000, RECHARGED)
})
afterEach(() => void vi.useRealTimers())

const purchaser = { purchaserName: '林疏桐', purchaserPhone: '13800001001' }

/** An order, and how to return it. Money in fen. */
interface Ordered {
  payNo: string
  total: number
  returned: number
  giveBack: () => unknown
  status: () => number
}

function orderGuide(): Ordered {
  const request = { ...purchaser, productId: '5002', useTime: day(9), quantity: 2 } as GuideOrderRequest
  const { orderId, payParentNo: payNo, paidPrice } = book(visitor, request)
  return {
    payNo,
    total: paidPrice,
    returned: paidPrice,
    giveBack: () => refund(visitor, orderId),
    status: () => findGuideOrder(visitor, orderId).status,
  }
}

/** Orders goods in one checkout with two orders, of which only the first is returned. */
function orderGoods(): Ordered {
  const id = place(visitor, {
    ...purchaser,
    receiptInfo: { areaName: '贵州省贵阳市', address: '林城东路18号' },
    cartList: ['3002', '3005'].map((productId) => ({ productId, quantity: 1 })),
  } as unknown as CartOrder)
  vi.runAllTimers()
  const orders = checkoutOf(visitor, id)
  const { orderId, paidPrice, orderParent } = orders[0]!
  // The handler is called directly with only the two values given here, so no HTTP request is
  // made.
  const apply = orderRefunds.find(({ path }) => path.endsWith('orderRefundApply'))!
  // One payment number covers the whole checkout, so the total is the sum of both orders, while
  // only the price of the first comes back.
  return {
    payNo: orderParent!.payParentNo!,
    total: sumOf(orders),
    returned: paidPrice,
    giveBack: () => apply.handler({ params: { orderId }, visitor } as never),
    status: () => findOrder(visitor, orderId).status,
  }
}

it.each([
  ['a tour guide', orderGuide],
  ['goods', orderGoods],
])('refunds an order for %s the way it was paid', (_, order) => {
  const before = balanceOf(visitor.id)
  const [one, other] = [order(), order()]

  payFromBalance(one.payNo, visitor.id)
  // collect books the payment after a delay, so the timers must run before the order counts as
  // paid.
  collect(beginTrade(other.payNo, other.total).id)
  vi.runAllTimers()
  expect(balanceOf(visitor.id)).toBe(before - one.total)

  // Both rounds expect the same balance: the first refund raises it, the second must not, as its
  // trade isn't marked fromBalance. With 100_000 before, a total of 30_000 and 10_000 returned, it
  // is 70_000 after paying and 80_000 after either refund.
  for (const { giveBack, status } of [one, other]) {
    giveBack()
    vi.runAllTimers()
    expect(status()).toBe(9)
    expect(balanceOf(visitor.id)).toBe(before - one.total + one.returned)
  }
})
