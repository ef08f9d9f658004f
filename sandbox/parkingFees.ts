import type { PayableOrder } from './payments/kinds'
import { features, refuse, state } from './server'

/** Orders for parking fees. */

interface ParkingOrder {
  orderId: string
  payNo: string
  visitorId: string
  /** In fen. */
  amount: number
  status: 'unpaid' | 'paid' | 'cancelled'
}

const orders = state<ParkingOrder[]>('parkingOrders', () => [])

export const parkingOrders = (): PayableOrder[] =>
  orders.value.map((order) => {
    function checkUnpaid() {
      if (order.status === 'cancelled') refuse('停车订单已取消')
      if (order.status === 'paid') refuse('停车费已支付，请勿重复支付')
    }
    return {
      ...order,
      businessTypeId: 30,
      checkUnpaid,
      pay: () => {
        checkUnpaid()
        order.status = 'paid'
      },
    }
  })

export default [
  features.post<{ orderId: string; payContent: { orderId: string } }, { plate: string; parkNumber: string }>(
    '/parkade/order/payForOrder',
    ({ params, visitor }) => {
      if (!params.plate || !params.parkNumber) refuse('请填写车牌号')
      const number = `${Date.now()}${orders.value.length}`
      const order = { orderId: `PK${number}`, payNo: `ZF${number}`, visitorId: visitor.id, amount: 1200 }
      orders.value.unshift({ ...order, status: 'unpaid' })
      return { orderId: order.orderId, payContent: { orderId: order.payNo } }
    },
  ),
  features.post<null, { orderId: string }>('/parkade/order/cancelOrder', ({ params, visitor }) => {
    const order =
      orders.value.find(({ orderId, visitorId }) => orderId === params.orderId && visitorId === visitor.id) ??
      refuse('停车订单不存在')
    if (order.status === 'paid') refuse('停车费已支付，无法取消')
    order.status = 'cancelled'
    return null
  }),
]
