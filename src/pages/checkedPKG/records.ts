import { settings } from '@/settings'
import { $http, RequestFailure } from '@/utils/http'
import type { Page } from '@/utils/http'

/**
 * What has been written off, and by whom. Times as "YYYY-MM-DD HH:mm:ss", money in fen; numbers may come as texts.
 * Orders of the app's own shop and those sold through travel platforms lie on two services.
 */

export type OrderType = 'autotrophy' | 'OTA'

/** A reservation that has been used. */
export interface ReservationUse {
  id: string
  scenicName: string
  name: string
  phone: string
  /** Its Chinese name. */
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

/** One write-off of an order. */
export interface OrderCheck {
  checkTime?: string | null
  checkNum?: number | null
  checkUserName?: string | null
  /** The shop. */
  belongSubMerchantName?: string | null
}

/** An order as the staff see it, with its last write-off. */
export interface CheckedOrder {
  /** 1 ticket, 3 voucher, 8 study tour. */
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
  /** Of the app's own shop. */
  paidPrice?: number | null
  saleUnitPrice?: number | null
  /** Of travel platforms. */
  totalPrice?: number | null
  price?: number | null
  writeOffUserName?: string | null
  orderCheckRecord?: OrderCheck | null
}

/** An order's write-off in the list of all. */
export interface CheckRow {
  checkId: string
  productName: string
  purchaserName?: string | null
  purchaserPhone?: string | null
  checkTime: string
  /** How many were bought, and how many of them were written off. */
  quantity?: number | null
  checkNum?: number | null
  belongMerchantName?: string | null
}

/** A month, or the days from one to another, both included. */
export type Period = { month: string } | { startTime: string; endTime: string }

export type RecordQuery = Period & {
  pageNo: number
  /** Whose write-offs; empty for everybody's. */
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

/* ---------- writing off ---------- */

/** What comes of a reservation's code at the gate. */
export interface ReservationAnswer {
  /** 0: it has been written off just now. */
  status: number
  /** Of the `ReservationUse`. */
  recordId?: string | null
  scenicName?: string | null
  consumerDateTime?: string | null
  consumerUserName?: string | null
  beginTime?: string | null
  endTime?: string | null
}

/** What a code of an order is good for. */
export interface OrderAnswer {
  status: number
  productName?: string | null
  useStartTime?: string | null
  useEndTime?: string | null
  updateTime?: string | null
  writeOffUserName?: string | null
  orderDetailVO?: CheckedOrder | null
}

/** An answer that says nothing is as good as a lost one: nobody knows what has become of the code. */
async function hear<T>(address: string, body: object): Promise<T> {
  const answer = await $http.ask<T>(address, body)
  if (answer == null) throw new RequestFailure(`An empty answer from ${address}`)
  return answer
}

export const consumeReservation = (exchangeCode: string) =>
  hear<ReservationAnswer>(reservation('consumer'), { exchangeCode })

export const queryOrder = (orderType: OrderType, code: string) =>
  orderType === 'OTA'
    ? hear<OrderAnswer>(otaCheck('queryOrderByCode'), { code })
    : hear<OrderAnswer>(ownCheck('smallProgramQueryOrder'), { exchangeCode: code })

export const writeOffOwnOrder = (exchangeCode: string) =>
  hear<Pick<OrderAnswer, 'status' | 'orderDetailVO'>>(ownCheck('smallProgramWriteOff'), { exchangeCode })

/** Resolves with the id of the write-off. Everything but a success rejects. */
export const writeOffOtaOrder = (code: string) => $http.ask<string>(otaCheck('platformWriteOff'), { code })
