import { computed, watch } from 'vue'
import type { Ref } from 'vue'
import { usePageKey } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { destinationDate } from '@/utils/dates'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { useAnswer } from '@/utils/requests/useAnswer'
import type { TicketCoupon } from '../types'
import { fetchTicketCoupons } from './api'
import type { OrderOptions } from './options'
import { priceOf, whyNotCoupon } from './price'
import type { PriceLine } from './price'
import type { TicketOnSale } from './product'

/** The coupon that the visitor has chosen, or `false` for none, and the page on which they chose. */
export interface CouponChoice {
  couponNo: string | false
  page: number
}

/**
 * The order's coupon and price. `form.coupon` is the visitor's own choice. `suggested` is the coupon of the link that
 * they have followed. It is used as soon as the order is large enough for it, until they choose on this page. It takes
 * precedence over a choice from an earlier visit.
 */
export function useOrderCoupon(
  product: Pick<TicketOnSale, 'takesCoupons' | 'suitCoupon'>,
  options: Pick<OrderOptions, 'isOpenTicketCoupon' | 'isOpenTicketCouponUserToday' | 'isOpenUseAnyCard'>,
  form: { coupon: CouponChoice | null },
  { date, choice }: { date: Ref<string | undefined>; choice: Ref<{ products: PriceLine[] } | undefined> },
  suggested = '',
) {
  const isOffered = options.isOpenTicketCoupon === 'T' && product.takesCoupons
  const day = computed(() => (options.isOpenTicketCouponUserToday === 'T' ? destinationDate() : date.value))
  const coupons = useAnswer(
    () => (isOffered && day.value ? { date: day.value, anyCard: options.isOpenUseAnyCard === 'T' } : undefined),
    (question) => fetchTicketCoupons(product, question),
    { mayRetry: () => false },
  )
  const page = usePageKey()
  const own = computed(() => (suggested && form.coupon?.page !== page ? undefined : form.coupon?.couponNo))
  const couponNo = computed(() => own.value ?? suggested)
  const wanted = computed(() => coupons.data.value?.find((coupon) => coupon.couponNo === couponNo.value))

  /** The last day for which the wanted coupon was on offer. */
  const offeredFor = computed<string | undefined>((before) => (wanted.value ? day.value : before))

  const totalPrice = computed(() => priceOf(choice.value?.products ?? []).totalPrice)
  const fault = computed(() => wanted.value && whyNotCoupon(wanted.value, totalPrice.value))
  const coupon = computed(() => (fault.value ? undefined : wanted.value))

  watch([coupons.data, fault, totalPrice, offeredFor], () => {
    // While data is loading, or nothing is chosen yet, there is no order for which the coupon could be wrong.
    if (!own.value || !coupons.data.value || !totalPrice.value) return
    if (wanted.value && !fault.value) return
    const isOtherDay = offeredFor.value && offeredFor.value !== day.value
    const reason = fault.value ?? (isOtherDay ? '该日期不能使用所选优惠券' : '所选优惠券已不可用')
    form.coupon = null
    jAlert3(`${reason}，已取消使用`)
  })

  /** Returns false, and tells the visitor why, if the coupon can't be used, such as for an order that is too small. */
  function choose(chosen: TicketCoupon): boolean {
    const refusal = whyNotCoupon(chosen, totalPrice.value)
    if (refusal) showToast(refusal)
    else form.coupon = { couponNo: chosen.couponNo, page }
    return !refusal
  }

  const chooseNone = () => (form.coupon = { couponNo: false, page })

  /** False while the price with the wanted coupon is unknown, also after the coupons have failed to load. */
  const isKnown = computed(() => !isOffered || !couponNo.value || Boolean(coupons.data.value))

  return {
    isOffered,
    isKnown,
    wanted,
    fault,
    coupon,
    choose,
    chooseNone,
    coupons: coupons.data,
    error: coupons.error,
    loading: coupons.loading,
    load: coupons.load,
    price: computed(() => priceOf(choice.value?.products ?? [], coupon.value)),
  }
}
