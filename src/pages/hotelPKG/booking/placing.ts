import { showToast } from '@/kit/ui'
import { fetchNewestMxOrders } from '@/utils/marlix/orders'
import type { OrderKind, PlacedOrder } from '@/utils/orders/useOrderPlacing'
import { fetchRoomOrder } from '../order/api'
import type { RoomOrder } from '../records'
import { readPrice } from './price'
import { checkReservation, isBookable, makeOrder } from './requests'
import type { ReservationRequest } from './requests'

export interface Booking {
  request: ReservationRequest
  /** The price that the visitor has seen. If it has changed since, nothing is booked. */
  rateSum: number
}

interface StayFacts {
  productCode: string
  arrival: string
  departure: string
  rooms: number
}

interface PlacedStay extends PlacedOrder {
  order: RoomOrder
}

const dayOf = (time: string | null | undefined) => (time ?? '').slice(0, 10)

/** How room orders are placed at the vendor, and found again if the response is lost. */
export const roomOrders: OrderKind<Booking, StayFacts, PlacedStay> = {
  async check({ request, rateSum }) {
    const response = await checkReservation(request)
    const fault = !isBookable(response)
      ? response.message || '该房型已订完'
      : readPrice(response).rateSum !== rateSum && '房价已更新，请确认后重新提交'
    if (!fault) return
    showToast(fault, { duration: 2500 })
    throw undefined
  },
  send: ({ request }) => makeOrder(request),
  relayed: true,
  factsOf: ({ request: { productCode, bookOrderInfoRQ: stay } }) => ({
    productCode,
    arrival: dayOf(stay.arr),
    departure: dayOf(stay.dep),
    rooms: stay.rmNum,
  }),
  fetchNewest: (isKnown) =>
    fetchNewestMxOrders('room', isKnown, async ({ orderNo, crsNo }) => {
      const order = await fetchRoomOrder(orderNo || crsNo || '', true)
      return { orderNo: order.orderNo || order.crsNo, placedAt: order.createDatetime, order }
    }),
  isSame: ({ order }, { productCode, arrival, departure, rooms }) =>
    order.productCode === productCode &&
    dayOf(order.arr) === arrival &&
    dayOf(order.dep) === departure &&
    Number(order.rmnum) === rooms,
}
