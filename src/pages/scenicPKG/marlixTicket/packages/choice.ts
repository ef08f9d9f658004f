import { addDays } from '@/utils/dates'
import { findContactFault } from '../booking/check'
import type { OrderContact } from '../booking/check'
import type { Slot } from '../booking/choice'
import { findMissingNumber } from '../documents'
import type { SeatArea, TicketHolder } from '../types'
import type { PackOnSale } from './product'

/** The days, time slot and seat area for a package. They always match each other. */
export interface PackChoice {
  /** The check-in day, or the day of the visit if there is no stay. */
  date: string
  departure: string
  ticketDay: string
  slots: Slot[]
  slot?: Slot
  area?: SeatArea
  /** For one package on that day, in yuan. */
  realPrice: number
}

/** The days of a stay on which its tickets can be used. */
export const tourDays = ({ nights, hasHotel }: PackOnSale, date: string): string[] =>
  Array.from({ length: hasHotel ? nights + 1 : 1 }, (_, later) => addDays(date, later))

/** The first area with enough seats left. */
export const findSeats = (areas: readonly SeatArea[], seats: number): SeatArea | undefined =>
  areas.find(({ saleNum }) => Number(saleNum) >= seats)

export interface PackPeople {
  number: number
  contact: OrderContact
  holders: readonly TicketHolder[]
}

/** Returns the first reason why a package can't be ordered, as a message for the visitor. */
export function findPackFault(
  product: PackOnSale,
  { slots, slot }: PackChoice,
  { number, contact, holders }: PackPeople,
): string | undefined {
  const { least, most, realName, ticketsEach, link } = product
  if (!link.reserved && !(number >= least)) return `最少购买${least}张`
  if (!link.reserved && number > most) return `限购${most}张`
  const fault = findContactFault({ needsIdNo: true }, contact)
  if (fault) return fault
  if (realName && holders.length !== ticketsEach * number) return '门票数和持票人数不一致'
  const missing = realName && findMissingNumber(holders)
  if (missing) return missing
  return slots.length && !slot ? '请选择游玩时间' : undefined
}
