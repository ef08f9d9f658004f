import { beforeAll, expect, it, vi } from 'vitest'
import marlixCoupons from '../../../../sandbox/marlixCoupons'
import { signIn, userRecord, visitors } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { beginSession } from '@/utils/visitor/session'
import availableCoupon from './main.vue'
import { describeValidity } from './offer'
import type { MemberCouponOffer } from './offer'

it.each([
  [{ vrDateType: 'byDate', vrDateEnd: '2026-05-01 23:59:59' }, '2026年05月01日前有效'],
  [{ vrDateType: 'byDays', vrValidDays: 30 }, '30天内有效'],
  [{ vrDateType: 'always', vrValidDays: 30 }, ''],
])('describes how long an offer with %j is valid', (offer, expected) => {
  expect(describeValidity(offer as MemberCouponOffer)).toBe(expected)
})

beforeAll(() => startPages({ '/pages/myPKG/availableCoupon/main': availableCoupon }))

const waitFor = <T>(check: () => T) => vi.waitFor(check, 5000)
const card = (name: string) => [...document.querySelectorAll('article')].find((one) => one.textContent?.includes(name))!
const button = (name: string) => card(name).querySelector('button')!

it('claims only one coupon for two quick taps, even if the response is lost, and says when none are left', async () => {
  answerFetch(...marlixCoupons)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  await open('/pages/myPKG/availableCoupon/main')
  await waitFor(() => expect(card('亲子出游礼包').textContent).toContain('券类型-礼包'))
  expect(button('客房九折券').disabled).toBe(true)

  for (const kind of [undefined, 'lost'] as const) {
    if (kind) faults.value.push({ path: '/api/shop/receiveSCCouponNewTransfer', kind })
    layer.toast.value = undefined
    button('亲子出游礼包').click()
    button('亲子出游礼包').click()
    await waitFor(() => expect(layer.toast.value?.message).toBe('领取成功'))
    await waitFor(() => expect(card('亲子出游礼包').textContent).toContain(`已领取${kind ? 2 : 1}张`))
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  expect(button('亲子出游礼包').textContent).toContain('不可领取')
})
