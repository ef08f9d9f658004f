import { settings } from '@/settings'
import { $http, RequestFailure } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'

/**
 * Redeemed orders and reservations, and requests to redeem them. Times are "YYYY-MM-DD HH:mm:ss", money is in fen, and
 * numbers may come as strings. Orders of the app's own shop and those sold through travel platforms are on two
 * services.
 */

export type OrderType = 'autotrophy' | 'OTA'

/** A reservation that has been used. */
export interface ReservationUse {
  id: string
  scenicName: string
  name: string
  phone: string
  /** The document's name in Chinese. */
  certificateType?: string | null
  certificateCode?: string | null
  /** How many persons it was for. */
  reservationNum?: number | null
  reservationDate: string
  beginTime?: string | null
  endTime?: string | null
  /** Elderly people and children who came along. */
  carryNum?: number | null
  consumerDateTime: string
  consumerUserName: string
}

/** The record of redeeming an order. */
export interface OrderCheck {
  checkTime?: string | null
  checkNum?: number | null
  checkUserName?: string | null
  /** The shop. */
  belongSubMerchantName?: string | null
}

/** An order as the staff see it, with the record of when it was last redeemed. */
export interface CheckedOrder {
  /** See `productKinds`. */
  businessTypeId: string
  orderId: string
  productName: string
  productCode?: string | null
  belongMerchantName?: string | null
  belongSubMerchantName?: string | null
  saleMerchantName?: string | null
  saleSubMerchantName?: string | null
  purchaserName?: string | null
  purchaserPhone?: string | null
  /** 1: bought with an identity card. */
  purchaserRealName?: number | null
  purchaserCardNo?: string | null
  orderPersonList?: ({ name?: string | null; phone?: string | null } | null)[] | null
  useStartTime?: string | null
  quantity?: number | null
  /** For orders of the app's own shop. */
  paidPrice?: number | null
  saleUnitPrice?: number | null
  /** For orders from travel platforms. */
  totalPrice?: number | null
  price?: number | null
  writeOffUserName?: string | null
  orderCheckRecord?: OrderCheck | null
}

/** A redeemed order in the list. */
export interface CheckRow {
  checkId: string
  productName: string
  purchaserName?: string | null
  purchaserPhone?: string | null
  checkTime: string
  /** How many were bought, and how many of them were redeemed. */
  quantity?: number | null
  checkNum?: number | null
  belongMerchantName?: string | null
}

/** A month, or the days from one to another, both included. */
export type Period = { month: string } | { startTime: string; endTime: string }

export type RecordQuery = Period & {
  pageNo: number
  /** The staff member whose records to load, or '' for those of all staff. */
  checkUserId: string
}

const otaCheck = (call: string) => `${settings.TQV_API}/otaPlatformCheck/${call}`
const ownCheck = (call: string) => `${settings.ADMIN_API}/order/check/${call}`
const reservation = (call: string) => `${settings.ADMIN_API}/reservation/reservation-consumer/${call}`

export const fetchReservationUses = (query: RecordQuery & { name: string }) =>
  $http.load<Page<ReservationUse>>(reservation('queryForPage'), query)

export const fetchOrderChecks = (
  orderType: OrderType,
  query: RecordQuery & { searchKey: string; businessTypeId: string },
) =>
  $http.load<Page<CheckRow>>((orderType === 'OTA' ? otaCheck : ownCheck)('orderCheckList'), {
    ...query,
    orderBy: 'check_time desc',
    __orderType: orderType,
  })

export const fetchReservationUse = (id: string, hideToast = false) =>
  $http.load<ReservationUse>(reservation('queryForDetail'), { id }, { custom: { hideToast } })

export const fetchOrderCheck = (orderType: OrderType, checkId: string, hideToast = false) =>
  $http.load<CheckedOrder>(
    orderType === 'OTA' ? otaCheck('orderCheckDetail') : ownCheck('smallProgramQueryCheckRecord'),
    { checkId },
    { custom: { hideToast } },
  )

/* ---------- redeeming ---------- */

/** The response to redeeming a reservation's code. */
export interface ReservationResponse {
  /** See `redeemStates`. VALID: it has just been redeemed. */
  status: number
  /** The id of the `ReservationUse`. */
  recordId?: string | null
  scenicName?: string | null
  consumerDateTime?: string | null
  consumerUserName?: string | null
  /** With the day, unlike those of the `ReservationUse`. */
  beginTime?: string | null
  endTime?: string | null
}

/** The state of an order's code. */
export interface OrderResponse {
  /** See `redeemStates`. */
  status: number
  productName?: string | null
  useStartTime?: string | null
  useEndTime?: string | null
  updateTime?: string | null
  writeOffUserName?: string | null
  orderDetailVO?: CheckedOrder | null
}

/** Sends a request. An empty response is as bad as a lost one: the outcome is unknown. */
async function request<T>(address: string, body: object): Promise<T> {
  const response = await $http.ask<T>(address, body)
  if (response == null) throw new RequestFailure(`An empty response from ${address}`)
  return response
}

export const consumeReservation = (exchangeCode: string) =>
  request<ReservationResponse>(reservation('consumer'), { exchangeCode })

export const queryOrder = (orderType: OrderType, code: string) =>
  orderType === 'OTA'
    ? request<OrderResponse>(otaCheck('queryOrderByCode'), { code })
    : request<OrderResponse>(ownCheck('smallProgramQueryOrder'), { exchangeCode: code })

export const writeOffOwnOrder = (exchangeCode: string) =>
  request<Pick<OrderResponse, 'status' | 'orderDetailVO'>>(ownCheck('smallProgramWriteOff'), { exchangeCode })

/**
 * Resolves with the `checkId` of the new record. Rejects unless the code was redeemed. The caller has to tell the staff
 * about a refusal.
 */
export const writeOffOtaOrder = (code: string) =>
  $http.ask<string>(otaCheck('platformWriteOff'), { code }, { custom: { hideToast: true } })
