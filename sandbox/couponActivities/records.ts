import type { ActivityRule, CouponActivity, GrabbedCoupon } from '@/pages/couponPKG/activities'
import { picture, state, type Visitor } from '../server'
import { minutes, moment, scenicAreas } from '../world'

/** An activity as the service keeps it. */
export interface Activity extends CouponActivity {
  groupId: string
  left: number
  title: string
  description: string
  spent: number
  price: number
  source: object
}

export interface Grabbed extends GrabbedCoupon {
  id: string
  activityId?: string
  groupId: string
  /** When the coupon is issued, in ms: a moment after it was grabbed. */
  issuedAt?: number
}

const group = '7601'
const toMall = { type: 'product', sourceId: '3001' }
const toScenic = { type: 'scenic', sourceId: '1001' }

const activity = (id: string, name: string, look: string, facts: Partial<Activity>): Activity => ({
  id,
  name,
  groupId: group,
  logo: picture(`coupon/${id}-${look}.jpg`),
  startTime: moment(-1, '10:00:00'),
  endTime: moment(5, '23:59:59'),
  left: 50,
  title: name,
  description: '每人限抢一张，抢到后七天内有效。',
  spent: 10000,
  price: 2000,
  source: toMall,
  ...facts,
})

/** An activity that is running, one that opens soon, one without coupons, and one that is over. */
export const activities = state<Activity[]>('couponActivities', () => [
  activity('7611', '满100减20 霁川好物券', 'tea', {}),
  activity('7612', '满200减60 景区通用券', 'mountain', {
    startTime: minutes(3),
    spent: 20000,
    price: 6000,
    source: toScenic,
  }),
  activity('7613', '满50减10 早餐券', 'food', { left: 0, spent: 5000, price: 1000 }),
  activity('7614', '满300减100 周末住宿券', 'hotel', { endTime: moment(-1, '22:00:00'), startTime: moment(-4) }),
  // Another visitor always grabs its last coupon first.
  activity('7615', '满80减15 夜游券', 'night', { left: 1, spent: 8000, price: 1500 }),
])
export const rushedId = '7615'

const week = { useStartTime: moment(-2, '00:00:00'), useEndTime: moment(5, '23:59:59') }

const grabbed = state<Record<string, Grabbed[]>>('grabbedCoupons', () => {
  const coupon = (id: string, status: number, couponName: string, facts: Partial<Grabbed> = {}): Grabbed => ({
    id,
    status,
    couponName,
    groupId: group,
    spent: 10000,
    price: 2000,
    ...week,
    source: JSON.stringify(toScenic),
    ...facts,
  })
  const used = Array.from({ length: 23 }, (_, i) =>
    coupon(`76${50 + i}`, 1, `第${23 - i}期消费券`, { groupId: '7600' }),
  )
  return {
    1001: [
      coupon('7631', 0, '满100减20 云隐山门票券'),
      coupon('7632', 0, '满100减20 国庆出游券', { useStartTime: moment(3, '08:00:00'), useEndTime: moment(9) }),
      coupon('7633', 0, '满100减20 春茶券', { useEndTime: moment(-1, '23:59:59') }),
      coupon('7634', 1, '满60减10 早茶券', { spent: 6000, price: 1000 }),
      coupon('7635', 2, '满100减20 踏青券', { useEndTime: moment(-1, '23:59:59') }),
      coupon('7636', 3, '满200减60 景区通用券', { spent: 20000, price: 6000 }),
      coupon('7637', 4, '满50减10 早餐券', { spent: 5000, price: 1000 }),
      coupon('7638', 5, '满80减15 夜游券', { spent: 8000, price: 1500 }),
      // No link to the place where it can be used.
      coupon('7639', 0, '满30减5 茶歇券', { source: null, spent: 3000, price: 500 }),
      ...used,
    ],
  }
})

export function grabbedBy({ id }: Visitor): Grabbed[] {
  const coupons = (grabbed.value[id] ??= [])
  for (const coupon of coupons) if ((coupon.issuedAt ?? Infinity) <= Date.now()) coupon.status = 0
  return coupons
}

/** Adds a grabbed coupon to the visitor's coupons. It can be used three seconds later. */
export function issue(visitor: Visitor, { id, groupId, title, spent, price, source }: Activity): void {
  const coupons = grabbedBy(visitor)
  coupons.unshift({
    id: `${id}-${visitor.id}`,
    activityId: id,
    groupId,
    couponName: title,
    spent,
    price,
    status: 3,
    issuedAt: Date.now() + 3000,
    source: JSON.stringify(source),
    useStartTime: moment(),
    useEndTime: moment(7, '23:59:59'),
  })
}

/** Whether the coupon has been issued, or is about to be, and hasn't expired. */
export const isInEffect = ({ status, useEndTime }: Grabbed) => [0, 3].includes(status) && useEndTime >= moment()

export const rule = (): ActivityRule => ({
  rule: `<p><strong>一、活动时间</strong></p><p>每期活动按页面公布的时间开抢，抢完即止。</p>
<p><strong>二、领取规则</strong></p><p>每位游客每期限抢一张。发券有延时，请稍后在券包中查看。</p>
<p><strong>三、使用规则</strong></p><p>在下列商户消费满额时出示，不找零、不兑现。</p>`,
  merchantList: scenicAreas.slice(0, 5).map(({ name, latitude, longitude }, index) => ({
    // Some coordinates are strings.
    merchantName: name,
    latitude: index % 2 ? `${latitude}` : latitude,
    longitude: `${longitude}`,
    address: `${name}游客中心`,
  })),
})
