import { computed } from 'vue'
import { addDays } from '@/utils/dates'
import { useAnswer } from '@/utils/requests/useAnswer'
import { fetchSeatAreas } from '../booking/api'
import { chosenSlot } from '../booking/choice'
import type { DayCell } from '../booking/calendar'
import { useGoneChoices } from '../booking/useGoneChoices'
import { useSaleDays } from '../booking/useSaleDays'
import { useSlots } from '../booking/useSlots'
import type { DailyTicket } from '../types'
import { fetchPackDays, fetchPackSlots } from './api'
import { findSeats, tourDays } from './choice'
import type { PackChoice } from './choice'
import type { PackOnSale } from './product'

/** The visitor's choices. One that is missing, or no longer available, is replaced by the first that can be bought. */
export interface PackSelection {
  /** Days from the calendar, which are shown instead of the next open ones. */
  days: DailyTicket[]
  date: string
  ticketDay: string
  slot: string
}

/**
 * Derives what can be ordered from the visitor's selection: the check-in day decides on the ticket's day, and that on
 * its slots.
 */
export function usePackChoice(product: PackOnSale, selection: PackSelection, seats: () => number) {
  const selling = useSaleDays(product, selection, (period) => fetchPackDays(product, period), product.link.date)
  const { upcoming, days, openDays, pickDays } = selling

  const date = computed(() => (openDays.value.includes(selection.date) ? selection.date : openDays.value[0]))
  const ticketDays = computed(() => (date.value ? tourDays(product, date.value) : []))
  const ticketDay = computed(() => ticketDays.value.find((day) => day === selection.ticketDay) ?? ticketDays.value[0])

  const records = useAnswer(
    () => (product.timed ? ticketDay.value : undefined),
    (day) => fetchPackSlots(product, day),
  )
  const { slots, recheck } = useSlots(ticketDay, records.data)
  const slot = computed(() => chosenSlot(slots.value, selection.slot))

  const areas = useAnswer(
    () => (ticketDay.value && slot.value ? { date: ticketDay.value, slot: slot.value.code } : undefined),
    (place) => fetchSeatAreas(product.timed?.goodsCode, place),
  )

  /** The current choice, all of it for the same day and slot. `undefined` while any part is loading. */
  const choice = computed((): PackChoice | undefined => {
    if (!date.value || !ticketDay.value) return undefined
    if ((product.timed && !records.data.value) || (slot.value && !areas.data.value)) return undefined
    return {
      date: date.value,
      departure: addDays(date.value, product.nights),
      ticketDay: ticketDay.value,
      slots: slots.value,
      slot: slot.value,
      area: findSeats(areas.data.value ?? [], seats()),
      realPrice: Number(days.value.find(({ rsvDate }) => rsvDate === date.value)?.realPrice ?? 0),
    }
  })

  /** No day can be bought in the next weeks. */
  const isSoldOut = computed(() => Boolean(upcoming.data.value) && !date.value)

  /* ---------- a choice may be gone after a reload ---------- */

  const chosenOf = (one: PackChoice) => ({ date: one.date, ticketDay: one.ticketDay, slot: one.slot?.code ?? '' })

  const confirmChoice = useGoneChoices(
    selection,
    () => choice.value && chosenOf(choice.value),
    { date: product.hasHotel ? '入住日期' : '游玩日期', ticketDay: '游玩日期', slot: '游玩时间' },
    recheck,
  )

  /* ---------- choosing ---------- */

  function chooseDay(day: string) {
    if (day !== date.value) Object.assign(selection, { date: day, ticketDay: '', slot: '' })
    else selection.date = day
  }
  function chooseTicketDay(day: string) {
    if (day !== ticketDay.value) selection.slot = ''
    selection.ticketDay = day
  }
  const takeDays = (cells: Partial<DayCell>[]) => {
    const before = date.value
    const day = pickDays(cells)
    if (day === before) selection.date = day
    else Object.assign(selection, { date: day, ticketDay: '', slot: '' })
  }

  const requests = [...selling.requests, records, areas]
  return {
    ...selling,
    date,
    ticketDays,
    ticketDay,
    choice,
    isSoldOut,
    chooseDay,
    chooseTicketDay,
    takeDays,
    confirmChoice,
    loading: computed(() => requests.some((request) => request.loading.value)),
    error: computed(() => requests.map((request) => request.error.value).find(Boolean)),
    load: () => Promise.all(requests.map((request) => request.load())),
  }
}
