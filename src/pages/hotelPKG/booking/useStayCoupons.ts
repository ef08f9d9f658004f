import { computed, watch } from 'vue'
import type { Ref } from 'vue'
import { showToast } from '@/kit/ui'
import { useAnswer } from '@/utils/requests/useAnswer'
import type { MemberCoupon } from '../records'
import { fetchRoomCoupons } from './api'
import type { Booked } from './api'
import { bestCoupons, couponLimit, discountOf, isForOneNight, takesCoupons, usableCoupons } from './price'
import type { StayPrice } from './price'

/**
 * The coupons of a stay. `form.couponNos` is the visitor's own choice. The best coupons are used until the visitor
 * chooses, and again if none of the chosen ones fit a new number of rooms. Coupons that don't fit are neither deducted
 * nor sent.
 */
export function useStayCoupons(
  booked: Booked,
  form: { quantity: number; couponNos: string[] | null },
  price: Readonly<Ref<StayPrice | undefined>>,
) {
  const isOffered = computed(() => Boolean(price.value && takesCoupons(price.value)))
  const limit = computed(() => (price.value ? couponLimit(price.value, form.quantity) : 0))
  const isOneNight = computed(() => form.quantity === 1 && price.value?.nights.length === 1)

  const request = useAnswer(
    () => (isOffered.value ? price.value : undefined),
    (stayPrice) => fetchRoomCoupons(booked, stayPrice),
    { mayRetry: () => false },
  )
  const coupons = computed(() => (price.value ? usableCoupons(request.data.value ?? [], price.value) : []))

  const mayUse = (coupon: MemberCoupon) => isOneNight.value || !isForOneNight(coupon)
  const chosen = computed<MemberCoupon[]>(() => {
    if (!form.couponNos) return bestCoupons(coupons.value, limit.value, isOneNight.value)
    return form.couponNos
      .flatMap((number) => coupons.value.find(({ couponNo }) => couponNo === number) ?? [])
      .filter(mayUse)
      .slice(0, limit.value)
  })

  /** The coupons of the last message. A repeated message would cover the one that says why nothing was booked. */
  let announced = ''
  function announceBest() {
    const best = chosen.value.map(({ couponNo }) => couponNo).join()
    if (best && best !== announced) showToast('已为您选择最优优惠券~')
    announced = best
  }

  watch([request.data, price], () => {
    // Until the price and the coupons have loaded, it's unknown which coupons can be used.
    if (!price.value || (isOffered.value && !request.data.value)) return
    const wanted = form.couponNos
    if (!wanted) announceBest()
    else if (chosen.value.length && chosen.value.length < wanted.length) {
      form.couponNos = chosen.value.map(({ couponNo }) => couponNo)
      showToast('部分优惠券不适用于当前预订，已取消使用', { duration: 2500 })
    } else if (wanted.length && !chosen.value.length) {
      // A visitor who has chosen a coupon wants to use one: return to the best ones.
      form.couponNos = null
      const instead = chosen.value.length ? '已为您重新选择' : '已取消使用'
      showToast(`所选优惠券不适用于当前预订，${instead}`, { duration: 2500 })
    }
  })

  const discount = computed(() =>
    price.value ? discountOf(chosen.value, price.value, form.quantity) : { total: 0, shares: [] },
  )

  return {
    isOffered,
    limit,
    isOneNight,
    coupons,
    chosen,
    discount,
    load: request.load,
    /** False while the coupons are loading, as the amount due is unknown until then. */
    isKnown: computed(() => !isOffered.value || Boolean(request.data.value ?? request.error.value)),
    hasFailed: computed(() => Boolean(request.error.value)),
  }
}
