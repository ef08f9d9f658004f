import { getStorage } from '@/kit/storage'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { $decrypt } from '@/utils/globalMethods/crypto'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'
import type {
  Companion,
  ReservationArea,
  ReservationAreaSummary,
  ReservationNotice,
  ReservationRecord,
  ReservationSession,
} from './records'

/** The visitor's side of the reservation service. */

const reservation = (path: string) => `${settings.RESERVATION_API}/reservation/${path}`

/** The service identifies visitors by their account on the messaging platform and by their phone number. */
const visitor = () => ({ openId: getStorage<string>('openid') ?? '', phone: useStore().userInfo.phone ?? '' })

/* ---------- lists ---------- */

const PAGE_SIZE = 10

/**
 * Loads records for `usePagedList`, which may request several pages at once. The service returns plain lists, at most
 * ten entries long and without a total: after a full page there may be more.
 */
async function pagesOf<T>(fetchPage: (pageNo: number) => Promise<T[] | null | undefined>, query: PageQuery) {
  const { firstResult, pageSize } = query
  const first = firstResult / PAGE_SIZE + 1
  const count = Math.ceil(pageSize / PAGE_SIZE)
  const pages = await Promise.all(Array.from({ length: count }, (_, index) => fetchPage(first + index)))
  const records = pages.flatMap((page) => listOf(page))
  const mayHaveMore = (pages.at(-1)?.length ?? 0) >= PAGE_SIZE
  return { records, total: firstResult + records.length + Number(mayHaveMore) }
}

export interface AreaFilter {
  scenicName: string
  /** Empty for all. */
  areaCode: string
}

export const fetchReservationAreas = (filter: AreaFilter, query: PageQuery) =>
  pagesOf(
    (pageNo) =>
      $http.ask<ReservationAreaSummary[]>(reservation('queryForPage'), { pageNo, pageSize: PAGE_SIZE, ...filter }),
    query,
  )

/** Loads the visitor's own reservations. */
export const fetchReservations = (query: PageQuery) =>
  pagesOf(
    (pageNo) =>
      $http.ask<ReservationRecord[]>(reservation('userAppointList'), { pageNo, pageSize: PAGE_SIZE, ...visitor() }),
    query,
  )

/* ---------- areas and their times ---------- */

/**
 * Loads the operator's notice, if there is one. If it can't be loaded, the visitor isn't told: they can do without it.
 */
export const fetchNotice = () =>
  $http.ask<ReservationNotice>(reservation('queryHomeNotice'), {}, { custom: { hideToast: true } })

export const fetchReservationArea = (reservationId: string) =>
  $http.load<ReservationArea>(reservation('queryForDetail'), { id: reservationId })

export const fetchSessions = (reservationId: string, reservationDate: string): Promise<ReservationSession[]> =>
  $http
    .ask<ReservationSession[]>(reservation('querySessionList'), { reservationId, reservationDate, ...visitor() })
    .then(listOf)

/** Loads the time slots that the visitor has reserved at a scenic area. */
export const fetchHeldSessions = (scenicId: string): Promise<ReservationSession[]> =>
  $http.ask<ReservationSession[]>(reservation('queryUserAppointSessions'), { scenicId, ...visitor() }).then(listOf)

/** Advice for a visit, as HTML. */
export const fetchAreaTips = (scenicId: string) =>
  $http.ask<{ tips?: string | null }>(reservation('queryScenicReservationDetailByScenic'), { id: scenicId })

/* ---------- reserving ---------- */

/** The query parameters that describe the chosen time slot to the form. Their values are strings. */
export const sessionKeys = [
  'scenicName',
  'scenicId',
  'reservationDate',
  'reservationId',
  'reservationSessionId',
  'maxPersonNum',
  'reservationType',
  'subMerchantId',
  'beginTime',
  'endTime',
] as const
export type ChosenSession = Partial<Record<(typeof sessionKeys)[number], string>>

export interface ReservationForm {
  name: string
  phone: string
  certificateType: string
  certificateCode: string
  carryFlag: 0 | 1
  /** Sent only if `carryFlag` is set. */
  carryLst: Companion[]
}

export type ReservationRequest = ReservationForm & ChosenSession & { openId: string; picUrl: string }

export function requestOf(form: ReservationForm, session: ChosenSession): ReservationRequest {
  const carryLst = form.carryFlag ? form.carryLst : []
  const chosen = Object.fromEntries(sessionKeys.map((key) => [key, session[key]])) as ChosenSession
  return { ...form, picUrl: 'idcard', carryLst, openId: visitor().openId, ...chosen }
}

/** No toast: the form itself shows the result. */
export const appoint = (request: ReservationRequest) =>
  $http.ask<ReservationRecord>(reservation('appoint'), request, { custom: { hideToast: true } })

export async function fetchReservation(id: string): Promise<ReservationRecord> {
  const record = await $decrypt<ReservationRecord>(await $http.load<string>(reservation('appointDetail'), { id }))
  if (!record.id) throw new Error('The reservation could not be decrypted')
  return record as ReservationRecord
}

/** The back end spells the path like this. */
export const cancelReservation = (id: string) => $http.ask(reservation('cancleAppoint'), { id })
