import { computed, reactive, ref, watch } from 'vue'
import type { Traveller } from '@/components/contacts/travellers'
import { useTravellers } from '@/components/contacts/useTravellers'
import { onShow, useDialog } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { serverNow } from '@/utils/dates'
import { isAmount } from '@/utils/filters'
import { $goLogin } from '@/utils/globalMethods/account'
import { assertCorrectionsSaved } from '@/utils/requests/lostAnswers'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useDraft } from '@/utils/forms/useDraft'
import { useOrderForm } from '@/utils/orders/useOrderForm'
import { useSubmit } from '@/utils/forms/useSubmit'
import { vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { arrivalOf, arrivals } from './arrival'
import type { Booked } from './api'
import { bookingNotice, findBookingFault } from './check'
import type { BookingLink } from './link'
import { roomOrders } from './placing'
import type { Booking } from './placing'
import { dueOf, readPrice } from './price'
import { checkReservation, isBookable, priceCheck, writeBooking } from './requests'
import { useStayCoupons } from './useStayCoupons'

interface Form {
  /** How many rooms. */
  quantity: number
  /** "HH:mm", or '' until the visitor chooses a time. */
  arrival: string
  booker: Traveller[]
  guests: Traveller[]
  remark: string
  /** `null` until the visitor chooses coupons, or none. */
  couponNos: string[] | null
}

/** Keeps only what identifies the travellers. The form needs none of their documents. */
const named = (travellers: readonly Traveller[]): Traveller[] =>
  travellers.map(({ contactId, name, phone }) => ({ contactId, name, phone }))

/** The booking of a stay. What the visitor does changes `form`, from which the price and the coupons are derived. */
export function useBooking(booked: Booked, link: BookingLink) {
  const { hotel, rate, stay } = booked
  const { productCode } = rate
  const store = useStore()
  const least = Number(rate.resrvNumMin) || 1
  const most = Math.max(least, Number(rate.resrvNumMax) || 99)

  const form = reactive<Form>({ quantity: least, arrival: '', booker: [], guests: [], remark: '', couponNos: null })
  const travellers = useTravellers()
  // A visitor who goes back for another rate or other days, such as after midnight, keeps what they have typed.
  const draft = useDraft(`room/${hotel.hotelCode}`, form, { sessionOnly: true })
  // The other rate may have been sold in other numbers.
  form.quantity = Math.min(most, Math.max(least, form.quantity))
  form.guests = form.guests.slice(0, form.quantity)

  const setPeople = (field: 'booker' | 'guests') => (chosen: Traveller[], isPreselected?: boolean) => {
    const people = named(chosen)
    if (isPreselected) draft.fillIn({ [field]: people })
    else form[field] = people
  }

  /* ---------- the price ---------- */

  const check = useAnswer(
    () => ({ rooms: form.quantity, visitor: store.userInfo.id }),
    ({ rooms }) => checkReservation(priceCheck(hotel, productCode, stay, rooms, link.distributorId)),
  )
  const price = computed(() => {
    const response = check.data.value
    // Without a sum, the stay would seem to be free.
    return response && isBookable(response) && isAmount(response.rateSum) ? readPrice(response) : undefined
  })
  watch(check.data, async (response) => {
    if (!response || isBookable(response)) return
    if (await showEarlier([link, form])) return
    showToast(response.message || '该房型已订完', { duration: 2500 })
  })

  const couponing = useStayCoupons(booked, form, price)
  const due = computed(() => (price.value ? dueOf(price.value, couponing.discount.value) : 0))

  /* ---------- the arrival ---------- */

  const now = ref(serverNow())
  const setClock = () => (now.value = serverNow())
  onShow(setClock)
  const choices = computed(() => arrivals(stay.startDate, now.value))
  const arrival = computed(() => arrivalOf(choices.value, form.arrival))

  /* ---------- booking ---------- */

  const load = () => Promise.all([check.load(), couponing.load()])
  const { placeOrder, showEarlier, pay } = useOrderForm(`room/${hotel.hotelCode}`, roomOrders, {
    draft,
    url: (orderNo) => vendorOrderUrl({ type: 'room', orderNo, hotelCode: hotel.hotelCode }),
    reload: load,
  })
  const { submit } = useSubmit()
  const isPlacing = ref(false)
  const ask = useDialog()

  const checkForm = () =>
    submit(async () => {
      if (!store.token) return void $goLogin()
      if (!price.value) {
        if (check.loading.value) return showToast('正在查询价格，请稍候')
        void check.load()
        return showToast('没有获取到价格信息')
      }
      if (!couponing.isKnown.value) return showToast('正在查询优惠券，请稍候')
      const { quantity: rooms, booker, guests, remark } = form
      const fault = travellers.findFault() ?? findBookingFault({ rooms, booker: booker[0], guests, remark })
      if (fault) return showToast(fault)
      // From here on, either exactly what is on the screen is booked, or nothing.
      assertCorrectionsSaved()
      setClock()
      const couponNos = couponing.chosen.value.map(({ couponNo }) => couponNo)
      const filledIn = { rooms, arrival: arrival.value.value, booker: booker[0]!, guests, remark, couponNos }
      const request = writeBooking(hotel, productCode, stay, filledIn, link)
      const { rateSum, terms } = price.value
      const notice = bookingNotice(terms)
      if (notice && !(await ask({ title: '提示', content: notice }))) return

      isPlacing.value = true
      await whileLoading(submitOrder({ request, rateSum }, due.value), '提交中', { mask: true }).finally(
        () => (isPlacing.value = false),
      )
    })

  async function submitOrder(order: Booking, shownDue: number) {
    const orderNo = await placeOrder(order, [link, form])
    if (orderNo) await pay('room', { orderNo, hotelCode: hotel.hotelCode, due: shownDue })
  }

  return {
    form,
    travellers,
    least,
    most,
    price,
    due,
    couponing,
    choices,
    arrival,
    isPlacing,
    checkForm,
    isChecking: check.loading,
    loadPrice: check.load,
    setBooker: setPeople('booker'),
    setGuests: setPeople('guests'),
  }
}
