import { computed } from 'vue'
import { emit, useEvent } from '@/kit/events'
import { withQuery } from '@/kit/query'
import { dropKept, keptOrders } from '@/utils/orders/keptOrders'
import { useRequest } from '@/utils/requests/useRequest'
import { cancelReservation, fetchReservation } from '../api'
import type { ReservationRecord } from '../records'
import { isOpen } from '../states'

declare module '@/kit/events' {
  interface AppEvents {
    /**
     * The reservation with this id was cancelled, perhaps after the visitor had gone back to the list of reservations.
     */
    cancelReservation: [id: string]
  }
}

export const reservationUrl = (id: string): string => withQuery('/pages/appointmentPKG/particulars/main', { id })

const kept = keptOrders<ReservationRecord>('keptReservations', {
  numberOf: ({ id }) => id,
  linkOf: ({ id, scenicName: name, reservationDate, beginTime, endTime }) => ({
    name,
    details: `${reservationDate} ${beginTime}至${endTime}`,
    url: reservationUrl(id),
  }),
  isUsable: isOpen,
  withoutContacts: (record) => ({ ...record, phone: '', certificateCode: '', carryFlag: 0, carryLst: [] }),
})
export const keepReservation = kept.keep

export const CANCELLED = 2

/** Loads a reservation. One that can still be used is saved on the phone: it shows at once, and also offline. */
export function useReservation(id: string) {
  const { data: record, error, load } = useRequest(() => kept.keepResponse(fetchReservation(id)))
  const before = kept.find(id)
  record.value = before
  /** The record is the copy saved on an earlier visit: its code works at the gate, but it can't be cancelled. */
  const isKept = computed(() => Boolean(before) && record.value === before)

  /** Rejects unless the reservation is cancelled. */
  async function cancel(): Promise<void> {
    await cancelReservation(id).catch(async (error) => {
      // The response may have been lost, or an earlier request may have cancelled it already, from a page that the
      // visitor has left since.
      const now = await fetchReservation(id).catch(() => undefined)
      if (Number(now?.recordStatus) !== CANCELLED) throw error
    })
    dropKept(reservationUrl(id))
    emit('cancelReservation', id)
  }
  useEvent('cancelReservation', (cancelled) => {
    if (cancelled === id && record.value) record.value = { ...record.value, recordStatus: CANCELLED }
  })

  return { record, isKept, error, load, cancel }
}
