import type { FeeQuery, ParkingOrder } from '@/pages/scenicPKG/park/api'
import type { ParkingFee } from '@/pages/scenicPKG/park/parkingFee'
import type { PayableOrder } from './payments/payableOrder'
import { features, refuse, state } from './server'
import { minutes } from './world'

/** The cars in the car parks, and the orders for their fees. */

interface ParkedCar {
  plate: string
  /** The car park's `outNum`. */
  parkNumber: string
  inTime: string
  payTime?: string
  /**
   * The number of the car's orders. A new one begins after the last one was cancelled, or when the visitor has paid but
   * not left in time.
   */
  orders: number
}

interface Order {
  orderId: string
  payNo: string
  plate: string
  visitorId: string
  /** In fen. */
  amount: number
  status: 'unpaid' | 'paid' | 'cancelled'
}

const FREE_MINUTES = 15

/** 贵D12345 doesn't belong to any visitor yet. A visitor who adds this number plate can pay for the car. */
export const parkedCars = state<ParkedCar[]>('parkedCars', () => [
  { plate: '贵D58K26', parkNumber: 'P10011', inTime: minutes(-185), orders: 1 },
  { plate: '贵DF06688', parkNumber: 'P10031', inTime: minutes(-190), orders: 1 },
  { plate: '贵A7Q310', parkNumber: 'P10011', inTime: minutes(-300), payTime: minutes(-4), orders: 1 },
  { plate: '贵D12345', parkNumber: 'P10011', inTime: minutes(-1505), orders: 1 },
])

const orders = state<Order[]>('parkingOrders', () => [])

const since = (time: string) => Math.floor((Date.now() - Date.parse(`${time.replace(' ', 'T')}+08:00`)) / 60_000)
const isFree = ({ payTime }: ParkedCar) => Boolean(payTime) && since(payTime!) < FREE_MINUTES
const orderIdOf = ({ plate, orders: count }: ParkedCar) => `PK${plate.slice(1)}${count}`

function feeOf(car: ParkedCar): ParkingFee {
  const free = isFree(car)
  const order = orders.value.find(({ orderId }) => orderId === orderIdOf(car))
  if (order?.status === 'cancelled' || (order?.status === 'paid' && !free)) car.orders++
  const stopTimeTotal = since(free || !car.payTime ? car.inTime : car.payTime)
  return {
    orderId: orderIdOf(car),
    plate: car.plate,
    inTime: car.inTime,
    getTime: free ? car.payTime! : minutes(0),
    stopTimeTotal,
    payCharge: 6 + 2 * Math.max(0, Math.ceil((stopTimeTotal - 60) / 60)),
    status: car.payTime ? 5 : 1,
    payTime: car.payTime ?? null,
    paidFreeTime: FREE_MINUTES,
    thirdStatus: 1,
  }
}

const findCar = (params: { plate: string; parkNumber: string }) =>
  parkedCars.value.find(({ plate, parkNumber }) => plate === params.plate && parkNumber === params.parkNumber)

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
        const car = parkedCars.value.find(({ plate }) => plate === order.plate)
        if (car) car.payTime = minutes(0)
      },
    }
  })

export default [
  features.post<ParkingFee | null, FeeQuery>('/parkade/calculate-fee/getPayFee', ({ params }) => {
    const car = findCar(params)
    return car ? feeOf(car) : null
  }),
  features.post<ParkingOrder, { orderId: string; plate: string; parkNumber: string }>(
    '/parkade/order/payForOrder',
    ({ params, visitor }) => {
      const car = findCar(params) ?? refuse('该车辆未入场')
      if (isFree(car)) refuse('停车费已支付，请勿重复支付')
      const { orderId, payCharge } = feeOf(car)
      if (orderId !== params.orderId) refuse('停车费用已更新，请重新查询')
      let order = orders.value.find((one) => one.orderId === orderId && one.visitorId === visitor.id)
      if (!order) {
        const payNo = `ZF${Date.now()}${orders.value.length}`
        order = { orderId, payNo, plate: car.plate, visitorId: visitor.id, amount: 0, status: 'unpaid' }
        orders.value.unshift(order)
      }
      order.amount = Number(payCharge) * 100
      return { orderId, payContent: { orderId: order.payNo } }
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
