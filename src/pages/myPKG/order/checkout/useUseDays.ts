import { computed, ref, watch } from 'vue'
import { productKinds } from '@/components/shop/orderDictionary'
import type { Product, TimeSlot, UsableDate } from '@/components/shop/products'
import { useDialog } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { addDays, destinationDate, destinationTime, serverNow } from '@/utils/dates'
import { isAmount } from '@/utils/filters'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchSlots, fetchUsableDates } from './api'
import { nightsOf } from './stay'

/** When the visitor wants to use the product. If empty, on the suggested day or night. */
export interface ChosenDays {
  date: string
  /** Arrival and departure. */
  stay: string[]
  /** The id of a time slot, which only applies to its own day. */
  slot: { date: string; id: string } | null
}

/** Whether a time slot is over. */
export const isTimeOver = (date: string, { endTime }: Pick<TimeSlot, 'endTime'>): boolean =>
  serverNow() > destinationTime(`${date} ${endTime}`)

/**
 * The days, nights and time slots on offer for a product, and those that the order is for. The form suggests the `wanted`
 * day, or the first one on offer. Late in the evening, that isn't today if none of today's time slots is left.
 */
export function useUseDays(
  { id, businessTypeId, needUseDate, appointType }: Product,
  form: ChosenDays,
  wanted?: string,
) {
  const { TICKET, VOUCHER, HOTEL, TOUR } = productKinds
  const isHotel = businessTypeId === HOTEL
  const choosesDay =
    businessTypeId === TICKET ||
    ((businessTypeId === VOUCHER || businessTypeId === TOUR) && Boolean(Number(needUseDate)))
  const hasSlots = businessTypeId === TICKET && Boolean(Number(appointType))

  const { data, error, load } = useRequest(() => fetchUsableDates({ id, businessTypeId }))
  const isNeeded = choosesDay || isHotel
  if (isNeeded) void load()
  const isKnown = computed(() => !isNeeded || Boolean(data.value))
  const prices = computed(
    () =>
      new Map(
        (data.value ?? []).map(({ canUseDate, currentPrice }: UsableDate) => [
          canUseDate.slice(0, 10),
          isAmount(currentPrice) ? Number(currentPrice) : undefined,
        ]),
      ),
  )
  const isToCome = (day: string) => day >= destinationDate()
  const days = computed(() => [...prices.value.keys()].filter(isToCome))

  /** Today, once none of its time slots is left. */
  const endedDay = ref('')
  const suggest = (open: readonly string[]) =>
    open.find((day) => day === wanted) ?? open.find((day) => day !== endedDay.value) ?? open[0]
  const date = computed(() => form.date || (suggest(days.value) ?? destinationDate()))
  const stay = computed(() => (form.stay.length ? form.stay : [date.value, addDays(date.value, 1)]))
  const nights = computed(() => nightsOf(stay.value[0]!, stay.value[1]!))

  function chooseDate(day: string) {
    if (day !== date.value) Object.assign(form, { date: day, slot: null })
  }

  const tell = useDialog()
  // Other visitors may have booked the chosen days in the meantime, or it may be past midnight. A visitor who wanted the
  // suggested day has chosen none.
  watch(days, (_, before) => {
    const chosen = form.stay.length
      ? nights.value
      : [form.date || (suggest(before) ?? wanted)].filter((day) => day !== undefined)
    if (chosen.every((day) => days.value.includes(day))) return
    Object.assign(form, { date: '', stay: [], slot: null })
    if (chosen.every(isToCome)) showToast('所选日期已订完，请重新选择')
    // The form goes on with another day, perhaps while the phone is put away.
    else void tell({ title: '提示', content: '所选日期已过，请重新选择', showCancel: false })
  })

  const slots = useAnswer(
    () => (hasSlots && data.value ? { productId: id, sessionDate: date.value } : undefined),
    fetchSlots,
  )
  const hasNoSlots = computed(() => slots.data.value?.length === 0)
  watch(hasNoSlots, (none) => none && showToast('该天无场次信息'))
  const slot = computed(() => {
    const { date: of, id: chosen } = form.slot ?? {}
    if (of !== date.value) return undefined
    return slots.data.value?.find(({ sessionId, surplusNum }) => sessionId === chosen && surplusNum > 0)
  })
  watch(slots.data, (all) => {
    const isLeft = (one: TimeSlot) => one.surplusNum > 0 && !isTimeOver(date.value, one)
    // A visitor who has chosen a time mustn't end up on another day without noticing.
    if (date.value !== destinationDate() || form.slot?.date === date.value) return
    if (all?.length && !all.some(isLeft)) endedDay.value = date.value
  })
  const chooseSlot = (sessionId: string) => (form.slot = { date: date.value, id: sessionId })

  return {
    isHotel,
    choosesDay,
    hasSlots,
    isKnown,
    error,
    load,
    days,
    prices,
    date,
    stay,
    nights,
    chooseDate,
    slots,
    hasNoSlots,
    slot,
    chooseSlot,
  }
}
