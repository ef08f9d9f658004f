/*
 * Builds the orders that `shopOrders` starts with. `past` turns a short description into a full
 * order: it looks up the product's price, has `newOrder` make the record, fills in a payment and
 * lays the remaining fields over the result. `completed` and `withCodes` add what finished orders
 * and orders with codes need. Days are counted from the current date, so the list keeps its shape
 * whenever it is made.
 */
import { orderStates } from '@/components/shop/orderDictionary'
import { picture } from '../server'
import { day, moment } from '../world'
import { issueCodes, newOrder, type ShopOrder } from './newOrder'
import { productOf, type Purchase } from './products'

/** The first visitor's earlier orders: at least one in each state. */

const { UNPAID, CANCELLED, REFUND_REQUESTED, REFUNDING, REFUNDED, TICKET_READY, TICKET_EXPIRED } = orderStates
const { ROOM_PENDING, ROOM_READY, GOODS_PENDING, GOODS_SENT, GOODS_RECEIVED, VOUCHER_READY } = orderStates

/**
 * Fields of `ShopOrder` that `past` doesn't take out for itself end up in the order unchanged, and
 * replace what was worked out.
 */
interface Past extends Partial<ShopOrder> {
  productId: string
  daysAgo: number
  quantity?: number
  discount?: number
  skuId?: string
  /** The days of use, or of arrival and departure for a room, counted from today. */
  from?: number
  to?: number
  /** The checkout of the order; by default one of its own. */
  parentId?: string
}

/**
 * Without a `parentId` the checkout's id is made of the day and the product's id. Two entries with
 * the same product and the same `daysAgo` would therefore become one checkout, so keep that pair
 * unique.
 */
function past({ productId, daysAgo, quantity = 1, discount, skuId, from, to, parentId, ...more }: Past): ShopOrder {
  const purchase: Purchase = {
    productId,
    quantity,
    skuId,
    useStartTime: from === undefined ? null : moment(from, '00:00:00'),
    useEndTime: to === undefined ? null : moment(to, '00:00:00'),
  }
  const product = productOf(productId)
  // Without a `skuId` no entry matches, and the product's own price counts.
  const price = (product.skuList.find((sku) => sku.skuId === skuId) ?? product).currentPrice
  // A stay is charged by the night: `from` 9 and `to` 11 make two nights. Entries without both
  // days count once per piece.
  const order = newOrder({
    owner: '1001',
    parentId: parentId ?? `P${day(-daysAgo).replace(/-/g, '')}${productId}`,
    number: Number(productId),
    purchase,
    amount: price * quantity * (to && from ? to - from : 1),
    discount,
    orderTime: moment(-daysAgo, '09:26:00'),
  })
  const paid = {
    payNo: order.orderParent?.payParentNo,
    payMethodName: '微信支付',
    payTime: moment(-daysAgo, '09:27:12'),
  }
  // The order of the sources matters: `more` comes last, so its status is kept and the nulls of
  // `unpaid` wipe out the payment that is filled in by default.
  return Object.assign(order, { payStatus: 5, ...paid }, more)
}

/**
 * `more` is spread last, so single entries can replace the defaults, as those with a `commentFlag`
 * of 1 do.
 */
const completed = (
  productId: string,
  daysAgo: number,
  status: number,
  more: Omit<Past, 'productId' | 'daysAgo'> = {},
) =>
  past({
    productId,
    daysAgo,
    status,
    isInvoicing: 0,
    commentFlag: 0,
    completeTime: moment(-daysAgo, '16:20:00'),
    ...more,
  })

const withCodes = (order: ShopOrder, used = 0): ShopOrder => {
  issueCodes(order)
  // `slice` copies the array but not the codes in it, so the order's own codes are marked. With
  // three tickets and `used` 1, only the first gets status 1. The codes have to be issued before
  // this loop.
  for (const code of order.ticketCode.slice(0, used)) code.status = 1
  return order
}

const address = {
  areaName: '贵州省贵阳市观山湖区',
  address: '林城东路18号云栖苑6栋1单元1203室',
  logisticsCompany: '顺丰速运',
}
/**
 * `daysAgo` is that of the request, so it must be smaller than the order's own: the order from 12
 * days ago has its request 11 days ago.
 */
const refund = (refundId: string, reason: string, daysAgo: number, imageUrls: string[] = []) => ({
  refundApply: { refundId, reason, refundApplyTime: moment(-daysAgo, '10:05:00'), imageUrls },
})
/**
 * Meant to be spread into an entry of `past`. A status that follows it replaces UNPAID, which is
 * how the cancelled order gets its state but no payment.
 */
const unpaid = { status: UNPAID, payStatus: 1, payNo: null, payMethodName: null, payTime: null }

export function pastOrders(): ShopOrder[] {
  // `orderTime` has to be the current time. The default of 09:26 would soon count as late, and the
  // first read would cancel both orders. The shared `parentId` makes them one checkout.
  const cart = { ...unpaid, daysAgo: 0, orderTime: moment(), parentId: `P${day().replace(/-/g, '')}9001` }
  return [
    // One checkout with orders at two stores, which are paid together.
    past({ ...cart, productId: '3003', quantity: 2, receiptInfo: address }),
    past({ ...cart, productId: '3006', skuId: '1', receiptInfo: address }),
    withCodes(past({ productId: '3010', daysAgo: 1, quantity: 3, from: 1, status: TICKET_READY }), 1),
    withCodes(
      past({
        productId: '3015',
        daysAgo: 1,
        from: 2,
        status: TICKET_READY,
        orderPersonList: [{ name: '林疏桐' }],
      }),
    ),
    withCodes(past({ productId: '3008', daysAgo: 2, quantity: 2, status: VOUCHER_READY })),
    withCodes(past({ productId: '3012', daysAgo: 2, from: 6, status: VOUCHER_READY })),
    past({
      productId: '3013',
      daysAgo: 2,
      from: 9,
      to: 11,
      status: ROOM_PENDING,
      orderPersonList: [{ name: '林疏桐' }],
    }),
    past({ productId: '3014', daysAgo: 3, from: 4, to: 5, status: ROOM_READY, orderPersonList: [{ name: '林见山' }] }),
    past({ productId: '3007', daysAgo: 3, status: GOODS_PENDING, receiptInfo: address }),
    past({
      productId: '3002',
      daysAgo: 3,
      quantity: 2,
      status: GOODS_SENT,
      receiptInfo: address,
      logisticsNum: 'SF1407209866',
    }),
    past({
      productId: '3005',
      daysAgo: 5,
      status: REFUND_REQUESTED,
      receiptInfo: address,
      ...refund('TK4001', '瓶盖有一点裂开', 1, [picture('goods/3005-honey.jpg')]),
    }),
    past({
      productId: '3013',
      daysAgo: 6,
      from: 3,
      to: 4,
      status: REFUNDING,
      ...refund('TK4002', '当日满房，无法安排', 5),
    }),
    withCodes(past({ productId: '3009', daysAgo: 12, status: REFUNDED, ...refund('TK4003', '行程有变', 11) })),
    withCodes(past({ productId: '3010', daysAgo: 8, from: -6, status: TICKET_EXPIRED })),
    past({ ...unpaid, productId: '3004', daysAgo: 14, status: CANCELLED }),
    // Completed: they can have an invoice, and the newest one can be reviewed.
    completed('3001', 4, GOODS_RECEIVED, {
      quantity: 2,
      discount: 3000,
      commentFlag: 1,
      receiptInfo: address,
      skuId: '1',
    }),
    completed('3003', 9, GOODS_RECEIVED, { commentFlag: 1, receiptInfo: address }),
    completed('3002', 21, GOODS_RECEIVED),
    completed('3006', 38, GOODS_RECEIVED, { quantity: 3 }),
    completed('3005', 66, GOODS_RECEIVED, { quantity: 2 }),
    // Too long ago for an invoice.
    completed('3004', 230, GOODS_RECEIVED),
  ]
}
