import { computed, watch } from 'vue'
import { showToast } from '@/kit/ui'
import { destinationDate } from '@/utils/dates'
import { RequestFailure } from '@/utils/requests/http'
import { Refusal } from '@/utils/requests/tellFailure'
import { useAnswer } from '@/utils/requests/useAnswer'
import { fetchDayProducts, fetchDays, fetchSeatAreas, fetchSlots, fetchSpecPrices } from './api'
import type { DayCell } from './calendar'
import { chosenArea, chosenSlot, nothingChosen, productLines, specLines, whyNotFewer, whyNotMore } from './choice'
import type { OrderLine, Selection, TicketChoice } from './choice'
import type { TicketOnSale } from './product'
import { useGoneChoices } from './useGoneChoices'
import { useSaleDays } from './useSaleDays'
import { useSlots } from './useSlots'

/**
 * Derives what can be ordered from the visitor's selection: the day decides on the slots and the products, the slot on
 * the seat areas. A new choice resets everything below it on the form.
 */
export function useTicketChoice(product: TicketOnSale, selection: Selection, reserved?: number, wantedDay?: string) {
  /* ---------- the day ---------- */

  const {
    firstDay,
    upcoming,
    requests: dayRequests,
    goneDays,
    days,
    openDays,
    showsCalendar,
    calendarDays,
    pickDays,
  } = useSaleDays(product, selection, (period) => fetchDays(product, period), wantedDay)
  const date = computed(() => {
    if (openDays.value.includes(selection.date)) return selection.date
    if (openDays.value.length) return openDays.value[0]
    // The first bookable day is usually open. Its slots and products can be loaded before that is certain.
    if (!upcoming.data.value) return firstDay.value
    return product.hasDates ? undefined : destinationDate()
  })
  const isCertain = computed(() => Boolean(upcoming.data.value) || openDays.value.length > 0)

  /* ---------- what there is on that day ---------- */

  const records = useAnswer(
    () => date.value,
    (day) => fetchSlots(product, day),
  )
  const { slots, recheck } = useSlots(date, records.data)
  const slot = computed(() => chosenSlot(slots.value, selection.slot))
  watch(slots, (all) => {
    const isOver = date.value === destinationDate() && all.length && !slot.value
    if (isOver) goneDays.value.push(date.value!)
  })

  const goods = useAnswer(
    () => date.value,
    async (day) =>
      product.bySpec
        ? { prices: await fetchSpecPrices(product, day) }
        : { products: await fetchDayProducts(product, day) },
  )
  const lines = computed(() => {
    const { prices, products } = goods.data.value ?? {}
    if (prices) return specLines(prices, product, selection, slot.value)
    return products && { specList: [], products: productLines(products, selection, reserved, slot.value) }
  })

  const areas = useAnswer(
    () => (product.choosesArea && date.value && slot.value ? { date: date.value, slot: slot.value.code } : undefined),
    (place) => fetchSeatAreas(product.rules.ticketGoodsCode, place),
  )

  /** The current choice, all of it for the same day and slot. `undefined` while any part is loading. */
  const choice = computed((): TicketChoice | undefined => {
    if (!date.value || !isCertain.value || !records.data.value || !lines.value) return undefined
    if (product.choosesArea && slot.value && !areas.data.value) return undefined
    const seats = areas.data.value ?? []
    return {
      date: date.value,
      slots: slots.value,
      slot: slot.value,
      areas: seats,
      area: chosenArea(seats, selection.area),
      ...lines.value,
    }
  })

  /** The message for the visitor if no day can be bought in the next weeks. */
  const soldOut = computed(() => {
    if (!upcoming.data.value || date.value) return undefined
    return product.onlyFirstDay ? '已售罄' : '近期已售罄，请看看更多日期'
  })

  /* ---------- a choice may be gone after a reload ---------- */

  const whenAndWhere = (one: TicketChoice) => ({
    date: product.hasDates ? one.date : '',
    slot: one.slot?.code ?? '',
    area: one.area?.subAreaCode ?? '',
  })

  const confirmChoice = useGoneChoices(
    selection,
    () => choice.value && whenAndWhere(choice.value),
    { date: '日期', slot: '时间', area: '座位区域' },
    recheck,
  )

  const requests = [...dayRequests, records, goods, areas]
  const error = computed(() => requests.map((request) => request.error.value).find(Boolean))
  /** The message if the ticket service fails. `LoadFailed` explains other errors, or the visitor has been told. */
  const failure = computed(() => {
    if (!(error.value instanceof Error) || error.value instanceof RequestFailure) return undefined
    if (error.value === goods.error.value) return '获取价格失败'
    return (error.value instanceof Refusal && error.value.message) || undefined
  })
  const load = () => Promise.all(requests.map((request) => request.load()))

  function takeDays(cells: Partial<DayCell>[]) {
    const before = date.value
    const chosen = pickDays(cells)
    // The suggested day may not be the first of the new days: select it, so that it stays chosen.
    if (chosen === before) selection.date = chosen
    else chooseDay(chosen)
  }

  /* ---------- choosing: sold-out entries can't be tapped, and tapping the current choice changes nothing ---------- */

  function chooseDay(day: string) {
    if (day === date.value) return
    Object.assign(selection, { date: day, slot: '', area: '', specs: {}, ...nothingChosen() })
  }

  function chooseSlot(code: string) {
    if (code === slot.value?.code) return
    Object.assign(selection, { slot: code, area: '', specs: {}, ...nothingChosen() })
  }

  function chooseSpec(key: string, value: string) {
    if (choice.value?.specList.some((group) => group.key === key && group.chosen === value)) return
    Object.assign(selection, { specs: { ...selection.specs, [key]: value }, ...nothingChosen() })
  }

  /** Keeps the counts, as far as the area has enough seats. */
  function chooseArea(code: string) {
    selection.area = code
    const { area, products = [] } = choice.value ?? {}
    for (const { key, number } of products) if (area && number > area.saleNum) selection.counts[key] = area.saleNum
  }

  function addNum(line: OrderLine) {
    if (!choice.value) return
    const fault = whyNotMore(line, choice.value)
    if (fault) showToast(fault)
    else selection.counts[line.key] = line.number + 1
  }

  function jianNum(line: OrderLine) {
    const fault = whyNotFewer(line)
    if (fault) showToast(fault)
    else if (line.number) selection.counts[line.key] = line.number - 1
  }

  return {
    days,
    date,
    choice,
    soldOut,
    error,
    failure,
    load,
    chooseDay,
    chooseSlot,
    chooseSpec,
    chooseArea,
    confirmChoice,
    addNum,
    jianNum,
    showsCalendar,
    calendarDays,
    firstDay,
    takeDays,
  }
}
