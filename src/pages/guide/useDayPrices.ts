import { computed } from 'vue'
import { addMonths, destinationDate } from '@/utils/dates'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchDayPrices } from './api'

/** The days within a month on which a guide can be booked, and their prices. */
export function useDayPrices(guideId: string) {
  const { data, error, load } = useRequest(() => {
    const today = destinationDate()
    return fetchDayPrices(guideId, today, addMonths(today, 1))
  })
  void load()

  const days = computed(() =>
    (data.value ?? []).map(({ priceDate, salePrice, inventory, purchasedNumber }) => ({
      date: `${priceDate}`.slice(0, 10),
      // If the price is missing here, the cashier shows it.
      price: salePrice ?? 0,
      isFree: Number(inventory) > Number(purchasedNumber ?? 0),
    })),
  )
  const isToCome = ({ date }: { date: string }) => date >= destinationDate()
  const free = computed(() => days.value.filter((day) => day.isFree && isToCome(day)))
  const texts = computed(() =>
    Object.fromEntries(days.value.map(({ date, isFree }) => [date, isFree ? '可预约' : '约满'])),
  )

  /** The price of a day. `undefined` if it can't be booked. */
  const priceOf = (date?: string) => free.value.find((one) => one.date === date)?.price

  return { isKnown: computed(() => Boolean(data.value)), error, load, free, texts, priceOf }
}
