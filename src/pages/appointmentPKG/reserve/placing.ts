import type { OrderKind, PlacedOrder } from '@/utils/orders/useOrderPlacing'
import { textOf } from '@/utils/requests/oddAnswers'
import { appoint, fetchReservations } from '../api'
import type { ReservationRequest } from '../api'
import type { ReservationRecord } from '../records'
import { isOpen } from '../states'

interface PlacedReservation extends PlacedOrder {
  record: ReservationRecord
}

type Facts = Pick<ReservationRequest, 'reservationSessionId'>

/**
 * How time slots are reserved, and a reservation found again if the response is lost. `recordOf` returns the record of
 * a reservation, if it is known.
 */
export function reserving() {
  let known: ReservationRecord[] = []
  const kind: OrderKind<ReservationRequest, Facts, PlacedReservation> = {
    words: ['预约', '预约', '我的预约'],
    async send(request) {
      const record = await appoint(request)
      known = record ? [record] : []
      return textOf(record?.id)
    },
    factsOf: ({ reservationSessionId }) => ({ reservationSessionId }),
    async fetchNewest() {
      known = (await fetchReservations({ pageNo: 1, pageSize: 10, firstResult: 0 })).records
      return known.map((record) => ({ orderNo: `${record.id}`, placedAt: record.createTime, record }))
    },
    isSame: ({ record }, { reservationSessionId }) =>
      `${record.reservationSessionId}` === reservationSessionId && isOpen(record),
  }
  return { ...kind, recordOf: (id: string) => known.find((record) => `${record.id}` === id) }
}
