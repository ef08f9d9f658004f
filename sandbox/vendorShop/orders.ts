import type { MxOrderSummary } from '@/utils/marlixOrders'
import type { VendorOrderRecord } from '@/utils/vendorOrder'
import { refuse, state, type Visitor } from '../server'
import type { VendorOrder } from '../vendorOrders/kinds'
import { minutes } from '../world'

/** The orders of the vendor's shop, however they came about. */

interface ShopOrderLine {
  goodsId: string
  goodsName: string
  goodsLogo: string
  price: number
  actualNumber: number
}

export interface ShopOrderRecord extends VendorOrderRecord {
  id: string
  orderNo: string
  /** "1" to be paid, "3" paid, "6" sent; see the app's page for the others. */
  orderStatus: string
  original: string
  /** "entity", "coupon" and others. */
  goodsType: string
  /** "1" by post, "2" fetched, "" neither. */
  deliveryType: string
  refund: 'T' | 'F'
  receiver: string
  contact: string
  province: string
  city: string
  area: string
  address: string
  /** With which goods are fetched; "2" is a code that can be used. */
  codeList: { code: string; status: string; codeStartTime: string; codeEndTime: string }[]
  listShopOrderItem: ShopOrderLine[]
  listShopOrderItemVO: (ShopOrderLine & { id: string })[]
}

interface StoredShopOrder {
  record: ShopOrderRecord
  visitorId: string
}

const orders = state<StoredShopOrder[]>('vendorShopOrders', () => [])

type NewOrder = Omit<ShopOrderRecord, 'id' | 'orderNo' | 'createDatetime' | 'listShopOrderItemVO'>

/** Adds an order to the visitor's, and gives its record. */
export function addShopOrder(visitor: Visitor, order: NewOrder): ShopOrderRecord {
  const id = `${88_000 + orders.value.length}`
  const record: ShopOrderRecord = {
    ...order,
    ...{ id, orderNo: `SC${Date.now()}${orders.value.length}`, createDatetime: minutes(0) },
    listShopOrderItemVO: order.listShopOrderItem.map((line, index) => ({ ...line, id: `${id}${index}` })),
  }
  orders.value.unshift({ record, visitorId: visitor.id })
  return record
}

export const findShopOrder = (id: string, visitor: Visitor): ShopOrderRecord =>
  orders.value.find(({ record, visitorId }) => record.id === id && visitorId === visitor.id)?.record ??
  refuse('订单不存在')

function summaryOf({ id, orderNo, orderStatus, deliveryType, ...record }: ShopOrderRecord): MxOrderSummary {
  const [line] = record.listShopOrderItem
  return {
    ...{ channel: 'shop', orderNo, orderId: id, orderStatus, deliveryType, payStatus: record.payTime ? '2' : '0' },
    ...{ title: line?.goodsName ?? '', link: line?.goodsLogo ?? '', orderTimeStr: `下单时间 ${record.createDatetime}` },
    ...{ price: Number(record.actualPrice), hotelCode: record.hotelCode ?? '', hotelGroupCode: 'VELMORA' },
  }
}

/** Shop orders among all that the vendor sells. So far they cost nothing: they are paid from the start. */
export const shopOrders = (visitor?: Visitor): VendorOrder[] =>
  orders.value
    .filter(({ visitorId }) => !visitor || visitorId === visitor.id)
    .map(({ record }) => ({
      summary: summaryOf(record),
      amount: Number(record.actualPrice),
      checkUnpaid: () => refuse('订单已支付，请勿重复支付'),
      pay: () => refuse('订单已支付，请勿重复支付'),
      cancel: () => refuse('该订单不能取消'),
      review: () => {
        if (record.orderStatus !== '7') refuse('该订单不能评价')
        record.orderStatus = '9'
      },
    }))
