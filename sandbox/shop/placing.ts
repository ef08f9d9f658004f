/*
 * Takes an order in two steps. `place` checks the form, stores an entry with flag 0 and returns
 * the checkout's id; a timer then builds one order for each line and puts them into `shopOrders`.
 * The caller asks `findAccepted` for the outcome: flag 1 with the payment number, or '-1' with the
 * reason for the refusal. Stock, coupon and cart are untouched until the build.
 */
import { productKinds } from '@/components/shop/orderDictionary'
import type { CartOrder, ProductOrder } from '@/pages/myPKG/order/checkout/api'
import type { BuiltOrder } from '@/pages/myPKG/order/api'
import { refuse, state, type Visitor } from '../server'
import { dropFromCart } from '../shopCart'
import { markCoupon } from './coupons'
import { newOrder, type ShopOrder } from './newOrder'
import { shopOrders, sumOf } from './orders'
import { priced } from './prices'
import { productOf, sell, type Purchase } from './products'

/** The back end accepts an order at once but builds it in the background. Only then is it in the visitor's list. */
const BUILDING_MS = 700

type Accepted = BuiltOrder & { owner: string }
const accepted = state<Record<string, Accepted>>('acceptedOrders', () => ({}))

export type SentOrder = ProductOrder | CartOrder

/**
 * A single product is treated as a cart with one line. Only the fields of a purchase are copied,
 * and the lines keep their order, on which `build` relies to find each remark.
 */
const purchasesOf = (order: SentOrder): Purchase[] =>
  ('cartList' in order ? order.cartList : [order]).map((line: Purchase) => {
    const { productId, skuId, quantity, useStartTime, useEndTime, periodId } = line
    return { productId, skuId, quantity, useStartTime, useEndTime, periodId }
  })

/** Refuses if a field of the form is missing. Everything else is only checked when the order is built. */
function check(order: SentOrder): void {
  const { purchaserName, purchaserPhone, receiptInfo } = order
  if (!purchaserName || !purchaserPhone) refuse('请填写预订人信息')
  const products = purchasesOf(order).map(({ productId }) => productOf(productId))
  if (!products.length) refuse('请选择商品')
  const isSent = products.some(({ businessTypeId }) => businessTypeId === productKinds.GOODS)
  if (isSent && !(receiptInfo.areaName && receiptInfo.address)) refuse('收货地址不完整')
  // What follows concerns travellers and their documents, which only the form for a single product
  // has.
  if ('cartList' in order) return
  const [{ businessTypeId, visitorSetting, purchaserSetting, areaSwitch } = products[0]!] = products
  const { orderPersonList: people, quantity, purchaserCardNo, fromAreaName } = order
  // Needs one person for each piece, so a quantity of 3 takes exactly three. A hotel only needs at
  // least one guest, whatever the quantity.
  if (visitorSetting?.needRealName && people.length !== quantity) refuse(`请选择${quantity}位游客`)
  if (visitorSetting?.needRealName && people.some(({ cardNo }) => !cardNo)) refuse('请完善游客的证件信息')
  if (purchaserSetting?.needRealName && !purchaserCardNo) refuse('请完善预订人的证件信息')
  if (businessTypeId === productKinds.HOTEL && !people.length) refuse('请选择住客')
  if (areaSwitch && !fromAreaName) refuse('请选择预订人来源地')
}

function build(visitor: Visitor, parentId: string, sent: SentOrder): ShopOrder[] {
  const purchases = purchasesOf(sent)
  const couponId = sent.couponId || undefined
  const lines = priced(visitor, purchases, couponId)
  // The order of steps matters: `sell` can still refuse, for example for lack of stock. The coupon
  // is marked and the cart emptied only afterwards, so a refused order leaves both as they were.
  sell(purchases)
  if (couponId) markCoupon(visitor, couponId, '2')
  if ('cartList' in sent) dropFromCart(visitor, sent.cartList)
  const { purchaserName, purchaserPhone, receiptInfo } = sent
  return lines.map(({ purchase, amount, share }, index) => {
    const order = newOrder({ owner: visitor.id, parentId, number: index + 1, purchase, amount, discount: share })
    const { periodStartTime, periodEndTime, orderPersonList } = 'cartList' in sent ? {} : sent
    // Only goods keep the address, and of the travellers only the names are stored, not their card
    // numbers. Orders from a cart get an empty list of persons.
    return {
      ...order,
      couponId,
      purchaserName,
      purchaserPhone,
      remark: 'cartList' in sent ? sent.cartList[index]!.remark : sent.remark,
      receiptInfo: order.businessTypeId === productKinds.GOODS ? receiptInfo : null,
      orderPersonList: (orderPersonList ?? []).map(({ name }) => ({ name })),
      orderProductAttribute: { ...order.orderProductAttribute, periodStartTime, periodEndTime },
    }
  })
}

/** Accepts an order, and returns the id of its checkout. */
export function place(visitor: Visitor, sent: SentOrder): string {
  check(sent)
  // The count of accepted orders keeps two ids apart that are made within the same millisecond.
  const parentId = `P${Date.now()}${Object.keys(accepted.value).length}`
  const order: Accepted = (accepted.value[parentId] = { owner: visitor.id, flag: 0 })
  setTimeout(() => {
    try {
      const orders = build(visitor, parentId, sent)
      shopOrders.value.unshift(...orders)
      // A sum of zero is the case that `settleFree` accepts.
      const noPayment = sumOf(orders) === 0
      Object.assign(order, { flag: 1, noPayment, payParentNo: orders[0]!.orderParent!.payParentNo })
    } catch (refusal) {
      // Nobody can catch an exception from a timer, so the reason is stored for `findAccepted`.
      // The flag is text here, but a number in the other two cases.
      Object.assign(order, { flag: '-1', message: (refusal as Error).message })
    }
  }, BUILDING_MS)
  return parentId
}

export function findAccepted(visitor: Visitor, parentId: string): BuiltOrder {
  // Takes the owner out of the answer. A foreign id gets the same refusal as an unknown one.
  const { owner, ...order } = accepted.value[parentId] ?? refuse('订单不存在')
  return owner === visitor.id ? order : refuse('订单不存在')
}
