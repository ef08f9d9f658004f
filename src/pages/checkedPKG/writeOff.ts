import { reactive, watchSyncEffect } from 'vue'
import { orderStates, productKinds, redeemStates } from '@/components/shop/orderDictionary'
import { withTimeout } from '@/kit/turns'
import { formatDate } from '@/utils/filters'
import { RequestFailure, wantsSignIn } from '@/utils/requests/http'
import { textOf } from '@/utils/requests/oddAnswers'
import { rejectWithRefusal } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import { attempt, endAttempt, isFromAttempt, isOpen } from './openAttempts'
import {
  consumeReservation,
  fetchOrderCheck,
  fetchReservationUse,
  queryOrder,
  writeOffOtaOrder,
  writeOffOwnOrder,
} from './records'
import type { CheckedOrder, OrderResponse, OrderType, ReservationResponse, ReservationUse } from './records'

/** Redeems the code of an order or a reservation. Its prefix shows which service it belongs to. */

/** What the staff see after redeeming a code. Unknown details are missing. */
export interface WriteOffResult {
  color: string
  /** The shop. */
  storeName?: string | null
  title: string
  name?: string | null
  phone?: string | null
  certificateType?: string | null
  certificateCode?: string | null
  /** The number of persons, or a text that says why it is missing. */
  reservationNum?: number | string | null
  /** The reserved time. */
  admissionTime?: string
  /** The day for which a ticket was bought. */
  reservationTime?: string | null
  writeOffTime?: string | null
  /** The number of pieces, or a text that says why it is missing. */
  quantity?: number | string | null
  exchangeCode: string
  /** An earlier attempt, whose result nobody has seen, redeemed the code: its visitors may already be inside. */
  isEarlier?: boolean
}

/** Why a code can't be redeemed. */
export interface Rejection {
  /** See `redeemStates`. */
  status: number
  isReservation: boolean
  title: string
  /** The staff member who redeemed the code earlier. */
  writer?: string | null
  time?: string | null
  /** When the code can be used. */
  span: string
  /**
   * This account has redeemed the code since the attempt began. That was another phone, or the attempt itself: if a
   * connection breaks, browsers may send a request again, and only the second response arrives.
   */
  mayBeOwn?: boolean
}

export type Outcome = { result: WriteOffResult } | { rejection: Rejection }

/**
 * Redeems a code. Rejects if the back end refuses, and with a `RequestFailure` if the outcome is unknown: then retry
 * with the same code. Call `endAttempt` once the staff have seen the result: until then, another attempt returns the
 * same result. `wasTried`: an attempt with an unknown result was made before these visitors came.
 */
export const writeOff = (code: string, wasTried = isOpen(code)): Promise<Outcome> =>
  code.startsWith('harlen-r')
    ? writeOffReservation(code, wasTried)
    : writeOffOrder(code.startsWith('OTA') ? 'OTA' : 'autotrophy', code, wasTried)

/** `NaN` if the state is missing. As a number it would be 0, which admits visitors. */
const statusOf = ({ status }: { status?: unknown }) => parseInt(textOf(status))

/** Formats a time without its seconds. A time of day, such as "08:30", stays as it is. */
const minute = (time: string) => formatDate(time, 'yyyy-MM-dd hh:mm') || time
const spanOf = (first?: string | null, last?: string | null) =>
  first && last ? `${minute(first)}~${minute(last)}` : ''

const QUICK_MS = 10_000
/**
 * Whether a request was lost so quickly that another one may show at once if the code was redeemed. If the network
 * hangs, the staff choose when to retry: otherwise the queue would wait for a second timeout.
 */
const wasLostQuickly = (error: unknown, sentAt: number) =>
  error instanceof RequestFailure && Date.now() - sentAt < QUICK_MS

const DETAILS_MS = 500
/** Staff redeem hundreds of codes a day. Without this limit, details that can't be loaded would be requested forever. */
const MAX_RETRIES = 10
/**
 * Describes admitted visitors. They may enter without their details: if these take longer than `DETAILS_MS`, or fail at
 * first, they are added to the result later. Until then, its field `count` says why there is no number.
 */
async function withDetails<T>(
  fetchDetails: () => Promise<T | undefined>,
  count: 'reservationNum' | 'quantity',
  describe: (details?: T) => WriteOffResult,
): Promise<WriteOffResult> {
  let retries = 0
  const { data, loading, load } = useRequest(fetchDetails, { mayRetry: () => retries++ < MAX_RETRIES })
  const loaded = load()
  const result = reactive(describe())
  watchSyncEffect(() =>
    Object.assign(result, data.value ? describe(data.value) : { [count]: loading.value ? '加载中…' : '加载失败' }),
  )
  await withTimeout(loaded, DETAILS_MS)
  return result
}

/* ---------- reservations ---------- */

async function writeOffReservation(code: string, wasTried: boolean): Promise<Outcome> {
  let isLost = isOpen(code)
  const consume = () => consumeReservation(code)
  const sentAt = Date.now()
  const response = await attempt(code, consume).catch((error) => {
    if (!wasLostQuickly(error, sentAt)) throw error
    // Only another attempt can show whether the code was redeemed.
    isLost = true
    return consume()
  })
  const { consumerUserName: writer, consumerDateTime: time } = response
  const status = statusOf(response)
  const mayBeOwn = status === redeemStates.USED && isFromAttempt(code, writer, time)
  const isFound = isLost && mayBeOwn
  if (status === redeemStates.VALID || isFound) {
    const { recordId } = response
    const fetchUse = async () => (recordId ? fetchReservationUse(recordId, true) : undefined)
    const isEarlier = isFound && wasTried
    const describe = (use?: ReservationUse) => ({ ...reservationResult(code, response, use), isEarlier })
    return { result: await withDetails(fetchUse, 'reservationNum', describe) }
  }
  endAttempt(code, time)
  const { scenicName, beginTime, endTime } = response
  const span = spanOf(beginTime, endTime)
  return { rejection: { status, isReservation: true, title: scenicName ?? '', writer, time, span, mayBeOwn } }
}

function reservationResult(
  code: string,
  response: ReservationResponse,
  use: Partial<ReservationUse> = {},
): WriteOffResult {
  const { scenicName, beginTime, endTime, consumerDateTime } = { ...response, ...use }
  const { name, phone, certificateType, certificateCode, reservationNum, reservationDate = '' } = use
  return {
    color: '#ff9f06',
    title: scenicName ?? '',
    name,
    phone,
    certificateType,
    certificateCode,
    reservationNum,
    admissionTime: beginTime && endTime ? `${reservationDate} ${minute(beginTime)} 至 ${minute(endTime)}`.trim() : '',
    writeOffTime: response.consumerDateTime ?? consumerDateTime,
    exchangeCode: code,
  }
}

/* ---------- orders ---------- */

const { TICKET_READY, TICKET_USED, VOUCHER_READY, VOUCHER_USED } = orderStates
/**
 * The states in which a code can be redeemed. An order from a travel platform may be partly used: only the platform
 * knows whether anything is left.
 */
const OPEN: Record<OrderType, number[]> = {
  autotrophy: [redeemStates.VALID],
  OTA: [redeemStates.VALID, TICKET_READY, TICKET_USED, VOUCHER_READY, VOUCHER_USED],
}
const DONE: number[] = [redeemStates.VALID, TICKET_READY, VOUCHER_READY]

const lastCheck = ({ orderDetailVO, writeOffUserName, updateTime }: Partial<OrderResponse>) => ({
  writer: orderDetailVO?.orderCheckRecord?.checkUserName || writeOffUserName,
  time: orderDetailVO?.orderCheckRecord?.checkTime || updateTime,
})

async function writeOffOrder(type: OrderType, code: string, wasTried: boolean): Promise<Outcome> {
  const order = await queryOrder(type, code)
  // An earlier attempt has redeemed the code, but the staff haven't seen its result.
  if (isOwnCheck(code, order)) return finish(code, order.orderDetailVO, order, wasTried)
  if (!OPEN[type].includes(statusOf(order))) return { rejection: orderRejection(order) }

  const before = order.orderDetailVO?.orderCheckRecord?.checkTime
  const isRetry = isOpen(code)
  const sentAt = Date.now()
  try {
    let response: Pick<OrderResponse, 'status' | 'orderDetailVO'>
    if (type === 'OTA') {
      const { checkId, used } = await attempt(code, () => redeemOta(code), before)
      if (!used) {
        const fetchCheck = async () => (checkId ? fetchOrderCheck(type, checkId, true) : undefined)
        return { result: await withDetails(fetchCheck, 'quantity', (check) => finish(code, check, order).result) }
      }
      response = used
    } else {
      response = await attempt(code, () => writeOffOwnOrder(code), before)
      if (DONE.includes(statusOf(response))) return finish(code, response.orderDetailVO, order)
    }
    // The code has been redeemed since the query: by the late request of an earlier attempt, or by another phone.
    const { orderDetailVO } = response
    const mayBeOwn = isOwnCheck(code, response)
    if (isRetry && mayBeOwn) return finish(code, orderDetailVO, order, wasTried)
    endAttempt(code, orderDetailVO?.orderCheckRecord?.checkTime)
    const known = { ...order, ...response, orderDetailVO: orderDetailVO ?? order.orderDetailVO }
    return { rejection: { ...orderRejection(known), mayBeOwn } }
  } catch (error) {
    if (!wasLostQuickly(error, sentAt)) throw error
    const now = await queryOrder(type, code)
    if (isOwnCheck(code, now)) return finish(code, now.orderDetailVO, now)
    throw error
  }
}

const CHECK_MS = 5000
/**
 * Redeems a code of a travel platform. If it is refused because this account has just redeemed it, resolves with the
 * order as `used`: the refusal itself doesn't say who has used the code.
 */
async function redeemOta(code: string): Promise<{ checkId?: string | null; used?: OrderResponse }> {
  try {
    return { checkId: await writeOffOtaOrder(code) }
  } catch (refusal) {
    if (refusal instanceof RequestFailure || wantsSignIn(refusal)) throw refusal
    const used = await withTimeout(
      queryOrder('OTA', code).catch(() => undefined),
      CHECK_MS,
    )
    if (!used || !isOwnCheck(code, used)) return rejectWithRefusal(refusal)
    // The order's own state may be that of its other pieces.
    return { used: { ...used, status: redeemStates.USED } }
  }
}

function isOwnCheck(code: string, response: OrderResponse): boolean {
  const { checkUserName, checkTime } = response.orderDetailVO?.orderCheckRecord ?? {}
  // If this code is unused, the record belongs to another piece of the order, whose own code was redeemed.
  return statusOf(response) !== redeemStates.VALID && isFromAttempt(code, checkUserName, checkTime)
}

/** The result for a redeemed code. If its details are missing, the result has what `order` already said. */
function finish(
  code: string,
  detail: CheckedOrder | null | undefined,
  order: OrderResponse,
  isEarlier = false,
): { result: WriteOffResult } {
  const known = detail ?? { ...order.orderDetailVO, orderCheckRecord: null }
  const { purchaserCardNo, purchaserRealName, orderCheckRecord: check } = known
  const type = `${known.businessTypeId}`
  const certificateCode = type === productKinds.VOUCHER && Number(purchaserRealName) === 1 ? purchaserCardNo : ''
  return {
    result: {
      color: type === productKinds.TICKET ? '#2283fd' : '#22b938',
      storeName: check?.belongSubMerchantName,
      title: known.productName ?? order.productName ?? '',
      name: known.purchaserName,
      phone: known.purchaserPhone,
      certificateType: '身份证',
      certificateCode,
      reservationTime: type === productKinds.TICKET ? known.useStartTime : '',
      writeOffTime: check?.checkTime,
      quantity: check?.checkNum,
      exchangeCode: code,
      isEarlier,
    },
  }
}

function orderRejection(order: OrderResponse): Rejection {
  const { productName, useStartTime, useEndTime } = order
  const span = spanOf(useStartTime, useEndTime)
  return { status: statusOf(order), isReservation: false, title: productName ?? '', ...lastCheck(order), span }
}
