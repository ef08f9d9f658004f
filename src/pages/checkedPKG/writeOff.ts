import { formatDate } from '@/utils/filters'
import { RequestFailure } from '@/utils/http'
import { textOf } from '@/utils/oddAnswers'
import { attempt, endAttempt, isFromAttempt, isOpen } from './openAttempts'
import {
  consumeReservation,
  fetchOrderCheck,
  fetchReservationUse,
  queryOrder,
  writeOffOtaOrder,
  writeOffOwnOrder,
} from './records'
import type { CheckedOrder, OrderAnswer, OrderType, ReservationAnswer, ReservationUse } from './records'

/** Writes a code off, whatever it stands for: how it begins tells who looks after it. */

/** What the staff read of a code that has been written off. What isn't known is missing. */
export interface WriteOffResult {
  color: string
  /** The shop. */
  storeName?: string | null
  title: string
  name?: string | null
  phone?: string | null
  certificateType?: string | null
  certificateCode?: string | null
  reservationNum?: number | null
  /** The reserved time. */
  admissionTime?: string
  /** The day for which a ticket was bought. */
  reservationTime?: string | null
  writeOffTime?: string | null
  quantity?: number | null
  exchangeCode: string
  /** It was written off by an earlier try, of which nobody has seen the result: who came then may be in already. */
  isEarlier?: boolean
}

/** Why a code lets nobody in. */
export interface Rejection {
  /** 1 not this person's to check; 2, 12, 20 used before; 3, 21 at another time; 4 no such code. */
  status: number
  isReservation: boolean
  title: string
  /** Of the earlier write-off. */
  writer?: string | null
  time?: string | null
  /** When it can be used. */
  span: string
}

export type Outcome = { result: WriteOffResult } | { rejection: Rejection }

/**
 * Rejects where the back end refuses, and with a `RequestFailure` where nobody knows: then try the same code again. Once
 * the staff have seen a result, call `endAttempt`: until then another try ends like this one. `wasTried`: there was a try
 * without a result before these visitors came.
 */
export const writeOff = (code: string, wasTried = isOpen(code)): Promise<Outcome> =>
  code.startsWith('harlen-r')
    ? writeOffReservation(code, wasTried)
    : writeOffOrder(code.startsWith('OTA') ? 'OTA' : 'autotrophy', code, wasTried)

/** A missing state is none: as a number it would be 0, which lets visitors in. */
const statusOf = ({ status }: { status?: unknown }) => parseInt(textOf(status))

/* ---------- reservations ---------- */

async function writeOffReservation(code: string, wasTried: boolean): Promise<Outcome> {
  let isLost = isOpen(code)
  const consume = () => consumeReservation(code)
  const answer = await attempt(code, consume).catch((error) => {
    if (!(error instanceof RequestFailure)) throw error
    // Nothing tells what has become of it but another try.
    isLost = true
    return consume()
  })
  const { consumerUserName: writer, consumerDateTime: time } = answer
  const status = statusOf(answer)
  const isFound = isLost && status === 2 && isFromAttempt(code, writer, time)
  if (status === 0 || isFound) {
    const result = reservationResult(code, answer, await findUse(answer.recordId))
    return { result: { ...result, isEarlier: isFound && wasTried } }
  }
  endAttempt(code, time)
  const { scenicName, beginTime, endTime } = answer
  const span = beginTime && endTime ? `${beginTime}~${endTime}` : ''
  return { rejection: { status, isReservation: true, title: scenicName ?? '', writer, time, span } }
}

const DETAILS_MS = 5000
/** The visitors may go in, whether or not their names can be shown: nobody waits long for details. */
const ifSoon = <T>(details: Promise<T>): Promise<T | undefined> =>
  Promise.race([details, new Promise<undefined>((resolve) => setTimeout(resolve, DETAILS_MS))]).catch(() => undefined)

const findUse = async (id: string | null | undefined): Promise<Partial<ReservationUse>> =>
  (id && (await ifSoon(fetchReservationUse(id, true)))) || {}

function reservationResult(code: string, answer: ReservationAnswer, use: Partial<ReservationUse>): WriteOffResult {
  const { scenicName, beginTime, endTime, consumerDateTime } = { ...answer, ...use }
  const { name, phone, certificateType, certificateCode, reservationNum, reservationDate = '' } = use
  return {
    color: '#ff9f06',
    title: scenicName ?? '',
    name,
    phone,
    certificateType,
    certificateCode,
    reservationNum,
    admissionTime: beginTime && endTime ? `${reservationDate} ${beginTime} 至 ${endTime}`.trim() : '',
    writeOffTime: answer.consumerDateTime ?? consumerDateTime,
    exchangeCode: code,
  }
}

/* ---------- orders ---------- */

/** Of a travel platform's order some pieces may be used already: the platform knows whether any is left. */
const OPEN = { autotrophy: [0], OTA: [0, 11, 12, 19, 20] }
const DONE = [0, 11, 19]

const lastCheck = ({ orderDetailVO, writeOffUserName, updateTime }: Partial<OrderAnswer>) => ({
  writer: orderDetailVO?.orderCheckRecord?.checkUserName || writeOffUserName,
  time: orderDetailVO?.orderCheckRecord?.checkTime || updateTime,
})

async function writeOffOrder(type: OrderType, code: string, wasTried: boolean): Promise<Outcome> {
  const order = await queryOrder(type, code)
  // The answer to an earlier try got lost on its way here.
  if (isOwnCheck(code, order)) return finish(code, order.orderDetailVO, order, wasTried)
  if (!OPEN[type].includes(statusOf(order))) return { rejection: orderRejection(order) }

  const before = order.orderDetailVO?.orderCheckRecord?.checkTime
  try {
    if (type === 'OTA') {
      const checkId = await attempt(code, () => writeOffOtaOrder(code), before)
      return finish(code, checkId ? await ifSoon(fetchOrderCheck(type, checkId, true)) : undefined, order)
    }
    const answer = await attempt(code, () => writeOffOwnOrder(code), before)
    const { orderDetailVO } = answer
    if (DONE.includes(statusOf(answer)) || isOwnCheck(code, answer)) return finish(code, orderDetailVO, order)
    // Somebody else was quicker.
    endAttempt(code, orderDetailVO?.orderCheckRecord?.checkTime)
    return { rejection: orderRejection({ ...order, ...answer, orderDetailVO: orderDetailVO ?? order.orderDetailVO }) }
  } catch (error) {
    if (!(error instanceof RequestFailure)) throw error
    const now = await queryOrder(type, code)
    if (isOwnCheck(code, now)) return finish(code, now.orderDetailVO, now)
    throw error
  }
}

function isOwnCheck(code: string, answer: OrderAnswer): boolean {
  const { checkUserName, checkTime } = answer.orderDetailVO?.orderCheckRecord ?? {}
  // The record may be that of another piece of the order, whose own code was written off since.
  return statusOf(answer) !== 0 && isFromAttempt(code, checkUserName, checkTime)
}

/** It is written off. Its details may be missing: then there is what was known before. */
function finish(code: string, detail: CheckedOrder | null | undefined, order: OrderAnswer, isEarlier = false): Outcome {
  const known = detail ?? { ...order.orderDetailVO, orderCheckRecord: null }
  const { purchaserCardNo, purchaserRealName, orderCheckRecord: check } = known
  const type = `${known.businessTypeId}`
  const certificateCode = type === '3' && Number(purchaserRealName) === 1 ? purchaserCardNo : ''
  return {
    result: {
      color: type === '1' ? '#2283fd' : '#22b938',
      storeName: check?.belongSubMerchantName,
      title: known.productName ?? order.productName ?? '',
      name: known.purchaserName,
      phone: known.purchaserPhone,
      certificateType: '身份证',
      certificateCode,
      reservationTime: type === '1' ? known.useStartTime : '',
      writeOffTime: check?.checkTime,
      quantity: check?.checkNum,
      exchangeCode: code,
      isEarlier,
    },
  }
}

function orderRejection(order: OrderAnswer): Rejection {
  const { productName, useStartTime, useEndTime } = order
  const minute = (time: string) => formatDate(time, 'yyyy-MM-dd hh:mm')
  const span = useStartTime && useEndTime ? `${minute(useStartTime)}~${minute(useEndTime)}` : ''
  return { status: statusOf(order), isReservation: false, title: productName ?? '', ...lastCheck(order), span }
}
