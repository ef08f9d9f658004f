import type { RateTerms } from '../records'

/** The fields of the booking form. */
export interface BookingDraft {
  rooms: number
  booker?: { name: string }
  guests: readonly unknown[]
  remark: string
}

const MAX_REMARK_LENGTH = 50

/** Returns the first reason why a stay can't be booked, as a message for the visitor. */
export function findBookingFault({ rooms, booker, guests, remark }: BookingDraft): string | undefined {
  if (!booker?.name) return '请选择预订人'
  if (!guests.length || guests.length < rooms) return '请选择入住人'
  if (remark.length > MAX_REMARK_LENGTH) return `备注信息最多输入${MAX_REMARK_LENGTH}个字`
  return undefined
}

/** Returns "16:00:00" for both "16:00" and "16:00:00". */
const clock = (time: string | null | undefined) => `${time ?? ''}:00`.slice(0, 8)

/** The notice that the visitor must accept before booking. `undefined` for most ways of paying at the hotel. */
export function bookingNotice(terms: RateTerms): string | undefined {
  const { payMethod, prepayHoldTimeMax, prepayTimeLimit, arriveTime } = terms
  const inTime = `您的订单需要在${prepayHoldTimeMax ?? ''}分钟内完成支付，逾期未支付预订将不被保留。`
  switch (payMethod) {
    case 'PP':
    case 'SCORE_PP':
      return inTime
    case 'CS':
    case 'SCORE_CS':
      return prepayTimeLimit && arriveTime && clock(prepayTimeLimit) < clock(arriveTime) ? inTime : undefined
    case 'SCORE':
      return '您的积分兑换客房订单，兑换成功后将不可取消，请确认是否兑换。'
    default:
      return undefined
  }
}
