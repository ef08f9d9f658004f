import type { PlatformCoupon } from '@/components/coupons/platformCoupons'
import { productKinds } from '@/components/shop/orderDictionary'
import { refuse, state, type Visitor } from '../server'
import { moment } from '../world'
import { amountOf, productOf, type Purchase } from './products'

/** A kind of coupon that visitors can get, with the products that it is for. */
export interface Activity extends PlatformCoupon {
  /** All goods if missing. */
  productIds?: string[]
  /** Only visitors who enter this code get the coupon. */
  code?: string
  /** The operator has ended the activity early. */
  stopped?: boolean
  useRemark?: string
}

/** A visitor's own coupon. `id` identifies the coupon itself, `couponActivityId` its kind. */
export interface HeldCoupon extends Activity {
  couponActivityId: string
  /** "1" can be used, "2" has been used, "3" has expired. */
  status: '1' | '2' | '3'
}

const activity = (id: string, name: string, yuan: number, above: number, more: Partial<Activity> = {}): Activity => ({
  id,
  name,
  couponType: 1,
  status: '0',
  couponActivityId: id,
  preferenceType: '0',
  preferenceNum: yuan * 100,
  purchaseAbove: `${above * 100}`,
  validTimeType: 0,
  useStartTime: moment(-10, '00:00:00'),
  useEndTime: moment(60, '23:59:59'),
  ...more,
})

export const activities = (): Activity[] => [
  activity('7401', '霁川好物满减券', 10.5, 100),
  activity('7402', '茶农助力券', 30, 200, {
    productIds: ['3001', '3002'],
    validTimeType: 1,
    useTimePeriod: 7,
    useRemark: '每人限领一张，购买茶农自产的茶叶时使用。\n不与其他优惠同享，退款后不退券。',
  }),
  activity('7403', '高山云雾茶免单券', 0, 0, { preferenceType: '1', productIds: ['3001'], code: 'YUNWUCHA' }),
  // From its minimum on, a tenth of the price is at least the most that it takes off.
  activity('7404', '九折最高减12元', 12, 120, { couponType: 2, discountRatio: 90 }),
  activity('7405', '夜游船票立减券', 8, 60, { productIds: ['3010'] }),
  activity('7407', '霁川好物满减券', 20, 100, { code: 'JICHUAN2026' }),
  activity('7406', '鹿溪周末券', 50, 300, { productIds: ['3008', '3013'], code: 'LUXI50' }),
  activity('7408', '春茶尝鲜券', 15, 50, { stopped: true }),
  activity('7409', '年货节满减券', 30, 150, { useEndTime: moment(-3, '23:59:59') }),
]

const held = state<Record<string, HeldCoupon[]>>('shopCoupons', () => ({
  1001: [
    own('7401'),
    own('7404'),
    own('7405'),
    own('7406'),
    { ...own('7402'), id: '7402-old', status: '3', useEndTime: moment(-1, '23:59:59') },
  ],
}))

function own(activityId: string, number = 0): HeldCoupon {
  const coupon = activities().find(({ id }) => id === activityId) ?? refuse('活动不存在')
  const days = Number(coupon.useTimePeriod)
  const period = days ? { useStartTime: moment(), useEndTime: moment(days) } : {}
  return { ...coupon, ...period, id: `${activityId}-${number}`, couponActivityId: activityId, status: '1' }
}

/** Whether visitors can no longer get a coupon of this kind. */
export const isOver = ({ stopped, useEndTime }: Activity) => Boolean(stopped) || (useEndTime ?? '') < moment()

export const couponsOf = ({ id }: Visitor): HeldCoupon[] => (held.value[id] ??= [])

export const takes = ({ productIds }: Activity | HeldCoupon, productId: string) =>
  productIds ? productIds.includes(productId) : productOf(productId).businessTypeId === productKinds.GOODS

/** The visitor's coupons that can be used for one of the products. */
export const couponsFor = (visitor: Visitor, ...productIds: string[]) =>
  couponsOf(visitor).filter((coupon) => coupon.status === '1' && productIds.some((id) => takes(coupon, id)))

/** Gives the visitor a coupon. Each visitor can get one of each kind. */
export function claim(visitor: Visitor, wanted: (activity: Activity) => boolean): void {
  const found = activities().find(wanted) ?? refuse('兑换码不存在')
  const { id, code } = found
  if (isOver(found)) refuse('活动已结束')
  const coupons = couponsOf(visitor)
  if (coupons.some(({ couponActivityId }) => couponActivityId === id))
    refuse(code ? '该兑换码已使用' : '您已领取过该优惠券')
  coupons.unshift(own(id, coupons.length))
}

/** The discount that a coupon gives on an order, in fen. Refuses if it can't be used for the order. */
export function reductionOf(visitor: Visitor, couponId: string, purchases: readonly Purchase[]): number {
  const coupon = couponsOf(visitor).find(({ id, status }) => id === couponId && status === '1')
  const taken = coupon && purchases.filter(({ productId }) => takes(coupon, productId))
  const amount = taken?.reduce((sum, purchase) => sum + amountOf(purchase), 0) ?? 0
  if (!coupon || !taken?.length || amount < Number(coupon.purchaseAbove)) return refuse('优惠券不可用')
  if (coupon.preferenceType === '1') return Math.max(...taken.map((one) => amountOf({ ...one, quantity: 1 })))
  return Math.min(amount, Number(coupon.preferenceNum))
}

/** The visitor's coupons that can be used for an order, the one that saves most first. */
export function bestCoupons(visitor: Visitor, purchases: readonly Purchase[]): HeldCoupon[] {
  const savingOf = ({ id }: HeldCoupon) => {
    try {
      return reductionOf(visitor, id, purchases)
    } catch {
      return 0
    }
  }
  return couponsFor(visitor, ...purchases.map(({ productId }) => productId))
    .map((coupon) => ({ coupon, saving: savingOf(coupon) }))
    .filter(({ saving }) => saving)
    .sort((a, b) => b.saving - a.saving)
    .map(({ coupon }) => coupon)
}

/** Marks a coupon as used by an order ("2"), or as usable again after the order was cancelled ("1"). */
export function markCoupon(visitor: Visitor, couponId: string, status: '1' | '2'): void {
  const coupon = couponsOf(visitor).find(({ id }) => id === couponId) ?? refuse('优惠券不存在')
  coupon.status = status
}
