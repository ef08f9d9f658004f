import { destinationDate, destinationTime } from '@/utils/dates'
import type { TicketCommonDetail, TicketDetail, TicketProduct, TicketTag } from '../types'

const HOUR_MS = 3_600_000

export interface TicketSale {
  /** The label of the booking button. */
  text: string
  /** Today is outside the period of sale. */
  isOutOfDate: boolean
  /** There are tickets left. Then the order page opens, also outside the period of sale. */
  isLeft: boolean
}

/** Whether a ticket can be bought now. A missing start or end of the sale means no limit. */
export function saleOf(
  { saleNum }: Pick<TicketDetail, 'saleNum'>,
  { beginResrvDate, endResrvDate }: Partial<TicketCommonDetail>,
  now: number,
): TicketSale {
  const isLeft = Number(saleNum) > 0
  if (endResrvDate && now > destinationTime(endResrvDate)) {
    return { text: `${endResrvDate}停售`, isOutOfDate: true, isLeft }
  }
  if (beginResrvDate && now < destinationTime(beginResrvDate)) {
    return { text: `${beginResrvDate}起售`, isOutOfDate: true, isLeft }
  }
  return { text: isLeft ? '立即预订' : '已售罄', isOutOfDate: false, isLeft }
}

/** Tags for visitors from a partner, with how early they must and can book. `endTime`: when today's sale ends. */
export function bookingTags(product: TicketProduct, endTime: string | null | undefined, now: number): TicketTag[] {
  const { beginDate, preTimeMin, preTimeMax, todayBuyEndTime } = product
  const tags: TicketTag[] = []
  const first = beginDate?.slice(0, 10) ?? ''
  if (now < destinationTime(first)) {
    const day = first.slice(5).replace('-', '.')
    tags.push({ tagCode: day, tagName: `可订 ${day}` })
  } else if (!preTimeMin && todayBuyEndTime) {
    const end = destinationTime(`${destinationDate(now)} ${endTime || '23:59:59'}`)
    const lastHour = `${todayBuyEndTime.split(':')[0]!.padStart(2, '0')}点前可订今日`
    if (now > end) tags.push({ tagCode: preTimeMin, tagName: '可订明日' })
    else if (now >= end - HOUR_MS) tags.push({ tagCode: preTimeMin, tagName: lastHour })
  }
  if (preTimeMin) tags.push({ tagCode: preTimeMin, tagName: preTimeMin === 1 ? '可订明日' : `可订${preTimeMin}天后` })
  if (preTimeMax && preTimeMax < 30) tags.push({ tagCode: preTimeMax, tagName: `提前${preTimeMax}天可订` })
  return tags
}
