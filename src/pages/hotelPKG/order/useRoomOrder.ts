import { computed, ref, watch } from 'vue'
import { mxOrderStates } from '@/utils/marlix/codes'
import { openRoomService } from '@/utils/marlix/roomService'
import { useAnswer } from '@/utils/requests/useAnswer'
import { isBeingBooked, mayBePaid } from '@/utils/orders/payment'
import { useBookedPayments } from '@/utils/orders/useBookedPayments'
import { numberOf, useMxOrderActions } from '@/utils/marlix/useMxOrderActions'
import type { MxOrder } from '@/utils/marlix/useMxOrderActions'
import { useRequest } from '@/utils/requests/useRequest'
import { useCountDown } from '@/utils/orders/useTimeToPay'
import { fetchCheckInRule, fetchHotelInfo, fetchRoomExtra, fetchRoomOrder } from './api'
import type { BookedRoom } from './api'
import { statusOf } from './texts'

/** A room order with everything that its page shows, and what can be done about it. `load` reloads it. */
export function useRoomOrder({ orderNo = '', hotelCode = '' }: Record<string, string>) {
  const { data: order, error, load: loadOrder } = useRequest(() => fetchRoomOrder(orderNo))
  const status = computed(() => order.value && statusOf(order.value))

  // Some links contain only the number of the order.
  const codeOfHotel = computed(() => hotelCode || order.value?.hotelCode)
  const { data: hotel, load: loadHotel } = useAnswer(() => codeOfHotel.value || undefined, fetchHotelInfo)
  const booked = (): BookedRoom | undefined => {
    if (!order.value) return undefined
    const { crsNo, hotelGroupCode, hotelCode, productCode, rmtype } = order.value
    return { crsNo, hotelGroupCode, hotelCode, productCode, rmtype }
  }
  const { data: extra } = useAnswer(booked, fetchRoomExtra)
  const { data: rule } = useAnswer(booked, fetchCheckInRule)

  const { sending, $$toPay, $$cancelOrder, $$cancelOrderNew, $$goCommen, $$bookAgain } = useMxOrderActions()
  const asMxOrder = (): MxOrder => ({ ...order.value!, channel: 'room' })
  useBookedPayments(
    () => (order.value ? [order.value] : []),
    () => status.value === mxOrderStates.UNPAID && mayBePaid(numberOf(asMxOrder())),
    loadOrder,
  )

  /* ---------- the time to pay ---------- */

  const timeLeft = ref<string | null>(null)
  const { getCountDown, stop } = useCountDown()
  /** Allows one attempt for each `load`: if the vendor doesn't cancel the order, the app mustn't retry forever. */
  let mayCancel = false

  watch(order, (now) => {
    stop()
    timeLeft.value = null
    if (!now?.prepayHoldTimeMax || status.value !== mxOrderStates.UNPAID) return
    getCountDown(now.createDatetime, now.prepayHoldTimeMax, (text) => {
      timeLeft.value = text
      if ((text && text !== '00:00') || !mayCancel) return
      mayCancel = false
      void $$cancelOrderNew(asMxOrder(), loadOrder)
    })
  })

  async function load(): Promise<void> {
    if (!orderNo) return
    mayCancel = true
    if (codeOfHotel.value && !hotel.value) void loadHotel()
    await loadOrder()
  }

  return {
    order,
    status,
    error,
    load,
    hotel,
    extra,
    rule,
    isBeingBooked: computed(() => status.value === mxOrderStates.UNPAID && isBeingBooked(numberOf(asMxOrder()))),
    timeLeft,
    sending,
    openRoomService: () => openRoomService(codeOfHotel.value),
    pay: () => $$toPay(asMxOrder(), load),
    cancel: () => $$cancelOrder(asMxOrder(), load),
    review: () => $$goCommen(asMxOrder()),
    bookAgain: () => $$bookAgain(asMxOrder()),
  }
}
