import type { DailyTicket } from '../types'
import type { Slot } from './choice'
import { dayName, isOnSale } from './days'

/** Days and times as `ChoiceTiles` offers them. */

export const dayTile = (day: string) => ({ value: day, label: dayName(day), note: day.slice(5) })

export const saleDayTile = (day: DailyTicket) => ({ ...dayTile(day.rsvDate), soldOut: !isOnSale(day) })

export const slotTile = ({ code, name, beginTime, endTime, saleAmount }: Slot) => ({
  value: code,
  label: name,
  note: `${beginTime}-${endTime}`,
  soldOut: !saleAmount,
})
