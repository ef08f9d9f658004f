import { createCipheriv, createDecipheriv } from 'node:crypto'
import type { ActivityBanners, ActivityGroup, ActivityRule, GrabbedCoupon } from '@/pages/couponPKG/activities'
import type { CouponDetail, GrabResponse, GrabRequest } from '@/pages/couponPKG/cpRob/api'
import { activities, grabbedBy, isInEffect, issue, rule, rushedId, type Activity } from './couponActivities/records'
import { coupons, page, picture, refuse, web, type PageQuery } from './server'
import { minutes } from './world'

/** Coupons that are given out at a set time. Requests and responses about them are encrypted. */

const key = import.meta.env.VITE_COUPON_KEY
function seal(record: CouponDetail): string {
  const cipher = createCipheriv('aes-128-ecb', key, null)
  return cipher.update(JSON.stringify(record), 'utf8', 'base64') + cipher.final('base64')
}
function unseal(text: string): GrabRequest {
  const decipher = createDecipheriv('aes-128-ecb', key, null)
  return JSON.parse(decipher.update(text, 'base64', 'utf8') + decipher.final('utf8')) as GrabRequest
}

const find = (id: string) => activities.value.find((one) => one.id === id) ?? refuse('活动不存在')

export default [
  // 7602 is closed, and 7603 is still empty.
  coupons.post<ActivityGroup, { groupId: string }>('/couponActivity/queryGroupList', ({ params: { groupId } }) => {
    const entries = activities.value.filter((one) => one.groupId === groupId)
    return {
      name: '霁川消费季',
      groupStatus: groupId === '7602' ? 0 : 1,
      couponActivityEntityList: entries.length
        ? entries.map(({ id, name, logo, startTime, endTime }) => ({ id, name, logo, startTime, endTime }))
        : null,
    }
  }),
  coupons.post<ActivityBanners>('/couponActivity/queryMasterInfo', () => ({
    activityTopBanner: picture('coupon/season/top.png'),
    activityTitleBanner: picture('coupon/season/activities.png'),
    sessionTopBanner: picture('coupon/season/top.png'),
    sessionTitleBanner: picture('coupon/season/grab.png'),
    couponTopBanner: picture('coupon/season/top.png'),
    couponTitleBanner: picture('coupon/season/name.png'),
  })),
  coupons.post<ActivityRule, { id: string }>('/couponActivity/queryRuleById', ({ params }) => {
    const { merchantList, ...text } = rule()
    return params.id === '7613' ? text : { ...text, merchantList }
  }),

  coupons.post<string, { id: string }>('/couponActivity/queryForDetail', ({ params, visitor }) => {
    const { id, left, title, description } = find(params.id)
    const has = grabbedBy(visitor).some(({ activityId }) => activityId === id)
    return seal({
      cpStatus: has ? 2 : left ? 1 : 0,
      time: minutes(0),
      couponTitle: title,
      couponDescription: description,
    })
  }),
  coupons.post<GrabResponse, { data: string }>('/user-coupon/distributeCoupon', ({ params, visitor }) => {
    const { userId, couponActivityId, groupId } = unseal(params.data)
    const activity = find(couponActivityId)
    if (`${userId}` !== visitor.id || groupId !== activity.groupId) refuse('请求有误')
    if (activity.startTime > minutes(0)) refuse('活动未开始', '00149')
    if (grabbedBy(visitor).some(({ activityId }) => activityId === couponActivityId)) return { code: '2' }
    if (couponActivityId === rushedId) activity.left = 0
    if (!activity.left) return { code: '1' }
    activity.left--
    issue(visitor, activity)
    return { code: '0' }
  }),

  coupons.post<GrabbedCoupon[] | null, { groupId: string }>('/user-coupon/queryForList', ({ params, visitor }) => {
    const found = grabbedBy(visitor).filter(({ groupId }) => groupId === params.groupId)
    return found.length ? found : null
  }),
  coupons.post<
    { records: GrabbedCoupon[]; total: number },
    PageQuery & { effect: boolean | null; statusList: number[] }
  >('/user-coupon/queryForPage', ({ params: { effect, statusList, ...query }, visitor }) =>
    page(
      grabbedBy(visitor).filter(
        (coupon) => statusList.includes(coupon.status) && (effect === null || isInEffect(coupon) === effect),
      ),
      query,
    ),
  ),

  /** For tests: changes an activity, and lets it begin in `startsIn` seconds. */
  web.post<null, Partial<Activity> & { id: string; startsIn?: number }>(
    'sandbox/couponActivity',
    ({ params: { id, startsIn, ...changes } }) => {
      Object.assign(find(id), startsIn === undefined ? changes : { ...changes, startTime: minutes(startsIn / 60) })
      return null
    },
  ),
]
