import { getStorage } from '@/kit/storage'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http, RequestFailure } from '@/utils/requests/http'
import { recoverIfLost } from '@/utils/requests/lostAnswers'
import type { ReservationRecord } from '../../appointmentPKG/records'
import { coordinates } from '../api'
import type { Position } from '../api'

const { RESERVATION_API } = settings
/** No toast: the page itself shows the result. */
const quiet = { custom: { hideToast: true } }

export type CheckInRecord = Pick<ReservationRecord, 'id' | 'reservationDate' | 'beginTime' | 'endTime'>

/** A visitor's reservations of a scenic area, and whether they can be used now. */
export interface CheckInList {
  scenicId: string
  scenicName: string
  /** 2 if there is no reservation. Missing if the visitor may choose one. */
  status?: number | null
  /** Why no reservation can be used. */
  errMsg?: string | null
  recordDetailVos?: CheckInRecord[] | null
}

export const fetchCheckInList = (scenicId: string, position: Position) =>
  $http.load<CheckInList>(
    `${RESERVATION_API}/reservation-consumer/selfconsumerRecordList`,
    { openId: getStorage<string>('openid') ?? '', scenicId, ...coordinates(position) },
    quiet,
  )

/** The code of a refusal: the reservation has been used already. */
export const USED = '00007'

export const codeOf = (error: unknown) => (error as { errorCode?: string } | undefined)?.errorCode

/** Uses a reservation. If the response gets lost, a second attempt shows whether the reservation has been used. */
export async function checkIn(id: string): Promise<void> {
  const { nick } = useStore().userInfo
  const use = () =>
    $http.ask(`${RESERVATION_API}/reservation-consumer/selfconsumer`, { id, userName: nick ?? '' }, quiet)
  await recoverIfLost(
    () => use().then(() => true),
    () =>
      use()
        .then(() => true)
        .catch((error) => {
          if (codeOf(error) === USED) return true
          if (error instanceof RequestFailure) return undefined
          throw error
        }),
  )
}

/** Loads the reservation service's id of a scenic area, or `undefined` if the area can't be reserved. */
export async function fetchReservationId(scenicId: string): Promise<string | undefined> {
  const path = `${RESERVATION_API}/reservation/queryForReservationId`
  return (await $http.ask<{ reservationId?: string | null }>(path, { id: scenicId }))?.reservationId ?? undefined
}
