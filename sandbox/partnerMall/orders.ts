import { changePoints } from '../members/cardPoints'
import type { PayableOrder } from '../payments/payableOrder'
import { refuse, state, type Visitor } from '../server'

/** The orders of members in the partner's mall. */

/** Money in yuan. */
export const mallGoods = [
  { id: '9001', name: '滇红茶 罐装', look: 'goods/9001-tin.jpg', credit: 0, totalMoney: 199 },
  { id: '9002', name: '便携保温杯', look: 'goods/9002-bottle.jpg', credit: 600, totalMoney: 0 },
  { id: '9003', name: '晴雨两用伞', look: 'goods/9003-umbrella.jpg', credit: 500, totalMoney: 35 },
]

interface StoredMallOrder {
  id: string
  visitorId: string
  goodsId: string
  credit: number
  totalMoney: number
  /** "1" unpaid, "3" the points are paid, "9" paid. */
  orderStatus: string
  /** The points that were taken for the order, one entry for each payment. */
  taken: number[]
}

const orders = state<StoredMallOrder[]>('mallOrders', () => [])
/** The signed-in visitors, by the token in the mall's URL. */
const shoppers = state<Record<string, string>>('mallShoppers', () => ({}))

export function signInToMall(visitor: Visitor): string {
  const token = crypto.randomUUID()
  shoppers.value[token] = visitor.id
  return token
}

const shopperOf = (token: string) => shoppers.value[token] ?? refuse('登录已失效')

export const ordersOf = (token: string): StoredMallOrder[] =>
  orders.value.filter(({ visitorId }) => visitorId === shopperOf(token))

export function orderFromMall(token: string, goodsId: string): string {
  const { credit, totalMoney } = mallGoods.find((one) => one.id === goodsId) ?? refuse('商品不存在')
  const id = `JD${Date.now()}${orders.value.length}`
  const order = { id, goodsId, credit, totalMoney, orderStatus: '1', taken: [] }
  orders.value.unshift({ ...order, visitorId: shopperOf(token) })
  return id
}

export const findMallOrder = (id: string, visitor?: Visitor): StoredMallOrder =>
  orders.value.find((order) => order.id === id && (!visitor || order.visitorId === visitor.id)) ?? refuse('订单不存在')

/** The delay until the mall knows that the points are paid. */
const BOOKING_MS = 1500

/** Takes an order's points from a card, even if they were taken before. */
export function takePoints(order: StoredMallOrder, { member }: Visitor, cardId: string): void {
  changePoints(member, { by: -order.credit, cardId, orderNo: order.id })
  order.taken.push(order.credit)
  setTimeout(() => (order.orderStatus = order.totalMoney ? '3' : '9'), BOOKING_MS)
}

/** The part of these orders that is paid in money, through the messaging platform. */
export const mallPayments = (): PayableOrder[] =>
  orders.value
    .filter(({ totalMoney }) => totalMoney)
    .map((order) => ({
      payNo: order.id,
      visitorId: order.visitorId,
      amount: order.totalMoney * 100,
      businessTypeId: 0,
      orderId: order.id,
      checkUnpaid: () => {
        if (order.orderStatus === '9') refuse('订单已支付，请勿重复支付')
      },
      pay: () => (order.orderStatus = '9'),
    }))
