import type { PlatformCoupon } from '@/components/platformCoupons'
import { features, refuse, state } from './server'
import { day } from './world'

/** Codes from leaflets: each brings a coupon, once for each visitor. */
const leaflets: Record<string, Pick<PlatformCoupon, 'name' | 'preferenceType' | 'preferenceNum' | 'purchaseAbove'>> = {
  JICHUAN2026: { name: '霁川好物满减券', preferenceType: '0', preferenceNum: 2000, purchaseAbove: 10000 },
  YUNWUCHA: { name: '高山云雾茶免单券', preferenceType: '1', purchaseAbove: '0' },
}

/** What the visitors have received, by their ids. */
export const receivedCoupons = state<Record<string, PlatformCoupon[]>>('platformCoupons', () => ({}))

export default [
  features.post<null, { couponActivityCode: string }>(
    '/product/couponActivity/getCouponByCode',
    ({ params: { couponActivityCode }, visitor }) => {
      const code = couponActivityCode.toUpperCase()
      const coupon = leaflets[code] ?? refuse('兑换码不存在')
      const received = (receivedCoupons.value[visitor.id] ??= [])
      if (received.some(({ id }) => id === code)) refuse('该兑换码已使用')
      const days = { useStartTime: `${day(0)} 00:00:00`, useEndTime: `${day(30)} 23:59:59` }
      received.unshift({ ...coupon, ...days, id: code, couponActivityId: code, status: '1' })
      return null
    },
  ),
]
