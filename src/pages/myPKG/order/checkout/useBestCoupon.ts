import { computed, watch } from 'vue'
import type { ComputedRef } from 'vue'
import { couponStates, fetchCouponsFor } from '@/components/coupons/platformCoupons'
import type { PlatformCoupon } from '@/components/coupons/platformCoupons'
import { useRequest } from '@/utils/requests/useRequest'
import { bestCoupon, marked, reductionOf } from './amounts'

/** The visitor's own choice of a coupon. `id` is `null` if they want none. The choice only applies to this total. */
export interface ChosenCoupon {
  id: string | null
  total: number
}

/** The visitor's coupons for a product, and the one that is used: the best one, unless they choose another. */
export function useBestCoupon(
  product: { productId: string; mchId: string } | undefined,
  form: { coupon: ChosenCoupon | null },
  total: ComputedRef<number>,
  unitPrice: ComputedRef<number>,
) {
  const { data, error, load } = useRequest(() => fetchCouponsFor(product!), { mayRetry: () => false })
  if (product) void load()
  const coupons = computed(() => marked(data.value ?? [], total.value))

  const coupon = computed<PlatformCoupon | undefined>({
    get: () => {
      const { coupon: chosen } = form
      if (!unitPrice.value) return undefined
      if (chosen?.total !== total.value) return bestCoupon(coupons.value, total.value)
      return coupons.value.find(({ id, status }) => id === chosen.id && status === couponStates.RECEIVED)
    },
    set: (chosen) => (form.coupon = { id: chosen?.id ?? null, total: total.value }),
  })
  // After any change of the total the best coupon is used again, even if the total changes back.
  watch(total, (_, before) => {
    if (form.coupon?.total === before) form.coupon = null
  })
  const reduction = computed(() => reductionOf(coupon.value, unitPrice.value))
  /**
   * Whether the coupons have loaded or failed. Nothing can be ordered before that, or visitors on a slow network would
   * pay the full price.
   */
  const isKnown = computed(() => !product || Boolean(data.value ?? error.value))

  const hasFailed = computed(() => Boolean(error.value && !data.value))

  return { isOffered: Boolean(product), load, hasFailed, coupons, coupon, reduction, isKnown }
}
