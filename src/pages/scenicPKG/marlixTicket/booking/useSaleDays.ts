import { computed, ref, watch } from 'vue'
import { showToast } from '@/kit/ui'
import { useAnswer } from '@/utils/requests/useAnswer'
import type { DailyTicket } from '../types'
import type { DayCell } from './calendar'
import { calendarPeriods, firstBookableDay, isOnSale, nextDays, nextPeriod } from './days'
import type { Period, SaleRules } from './days'

/**
 * The days on which something can be bought: the next open ones, or those around the day that was chosen in the
 * calendar. `chosen.days` has the latter, `chosen.date` the day itself. The `wanted` day is suggested instead of the
 * first one.
 */
export function useSaleDays(
  sale: SaleRules,
  chosen: { days: DailyTicket[]; date: string },
  fetchDays: (period: Period) => Promise<DailyTicket[]>,
  wanted?: string,
) {
  const firstDay = computed(() => firstBookableDay(sale))
  const upcoming = useAnswer(() => nextPeriod(sale), fetchDays)
  const findDay = (days: readonly DailyTicket[] = [], { rsvDate }: DailyTicket) =>
    days.find((day) => day.rsvDate === rsvDate)
  /** Reloads calendar days that aren't among the upcoming ones: they may be sold out by now, or cost more or less. */
  const further = useAnswer(
    () => {
      const dates = chosen.days.filter((day) => day.rsvDate >= firstDay.value && !findDay(upcoming.data.value, day))
      return upcoming.data.value && dates.length ? dates.map(({ rsvDate }) => rsvDate).sort() : undefined
    },
    (dates) => fetchDays([dates[0]!, dates[dates.length - 1]!]),
  )
  /** A day with its current price and stock. It is sold out if the vendor no longer lists it. */
  function asItIs(day: DailyTicket): DailyTicket {
    const soldOut = further.data.value ? { ...day, saleNum: 0 } : day
    return findDay(upcoming.data.value, day) ?? findDay(further.data.value, day) ?? soldOut
  }

  /** Days on which nothing is left, although the vendor still reports stock. */
  const goneDays = ref<string[]>([])

  const days = computed(() => {
    // The calendar's days may come from yesterday's draft, or may have sold out since.
    const picked = chosen.days.filter(({ rsvDate }) => rsvDate >= firstDay.value).map(asItIs)
    const shown = picked.some(isOnSale) ? picked : nextDays(upcoming.data.value ?? [], sale, wanted)
    return shown.map((day) => (goneDays.value.includes(day.rsvDate) ? { ...day, saleNum: 0 } : day))
  })
  const openDays = computed(() => days.value.filter(isOnSale).map(({ rsvDate }) => rsvDate))

  // At midnight, the suggested "今天" becomes another day with another price. The suggestion then counts as the
  // visitor's choice, so that the form says that it is no longer available.
  watch(
    () => openDays.value[0],
    (_, before) => {
      if (chosen.date || sale.hasDates === false) return
      if (before && before < firstDay.value) chosen.date = before
    },
  )

  /* ---------- the calendar ---------- */

  const showsCalendar = ref(false)
  const later = useAnswer(
    () => (showsCalendar.value ? calendarPeriods(sale) : undefined),
    async (periods) => (await Promise.all(periods.map(fetchDays))).flat(),
  )
  watch(later.error, (failed) => failed && showToast('获取门票价格日历失败'))
  const calendarDays = computed(() => [...(upcoming.data.value ?? []), ...(later.data.value ?? [])])

  /** Keeps the days around the one that was chosen in the calendar, and returns the chosen one. */
  function pickDays(cells: Partial<DayCell>[]): string {
    showsCalendar.value = false
    chosen.days = cells.flatMap(({ day, saleNum, isClosed, price }) =>
      day ? [{ rsvDate: day, saleNum, isClosed, realPrice: Number(price) }] : [],
    )
    return cells.find(({ isSelect }) => isSelect)?.day ?? ''
  }

  const requests = [upcoming, further]
  return { firstDay, upcoming, requests, goneDays, days, openDays, showsCalendar, calendarDays, pickDays }
}
